#pragma once

namespace qel {

/// Lets scripts call what can't be described where it stands, by the client's own names:
///
///     Log.Error("no item " .. id)
///     Lang.To("确定")
///     TQ.TextLoad.GetString("ServerList.json")
///     RALoad.InstantiateTemplate("MailRow", function(row) row:find("New"):setActive(true) end)
///     Tovu.AutoImage.Set(image, "gold")
void registerScriptApi();

} // namespace qel
