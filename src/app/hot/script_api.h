#pragma once

class Any;

namespace qel {

/// Lets scripts call what can't be described where it stands, by the client's own names:
///
///     Log.Error("no item " .. id)
///     Lang.To("确定")
///     TQ.TextLoad.GetString("ServerList.json")
///     RALoad.InstantiateTemplate("MailRow", function(row) row:find("New"):setActive(true) end)
///     Tovu.AutoImage.Set(image, "gold")
///     ConfigUtility.ReadConfig("Own.bytes", {function(reader)
///         for row = 1, reader:Read7BitEncodedInt() do names[row] = reader:ReadSR() end
///     end})
void registerScriptApi();

/// Of a request: the table {} names no parameters, and the client sends nothing then.
Any requestBody(const Any& given);

} // namespace qel
