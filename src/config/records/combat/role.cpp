/*
 * Reads model parts and portrait cameras from their text columns, and supplies skins for models
 * known only by name. The public readers pass their parser to parseOrLog together with the message
 * for bad text; empty text gives no value.
 */
#include "config/records/combat/role.h"

#include "config/text_fields.h"
#include "engine/reflection/hotfix.h"

namespace Config {

static std::optional<TQ::ModelPart> parsePart(std::string_view text)
{
    if (text.empty())
        return {};
    auto fields = split(text, "|");
    TQ::ModelPart part;
    // A lone field is the path, although the type comes first in the struct; two or three fields
    // follow the order of the members.
    if (fields.size() == 1)
        part.resPath = text;
    else if (fields.size() <= 3)
        part = *readFields<TQ::ModelPart, '|'>(text);
    return part;
}

static std::optional<RTCameraInfo> parseCamera(std::string_view text)
{
    if (text.empty())
        return {};
    RTCameraInfo info;
    auto read = [](float& value, std::string_view field) {
        if (!field.empty())
            value = fieldAs<float>(field);
    };
    auto fields = split(text, "|");
    // "5|3" has no pair before the bar, so x and y stay at -1000 and only size becomes 3.
    if (auto place = split(fields[0], ";"); place.size() == 2) {
        read(info.x, place[0]);
        read(info.y, place[1]);
    }
    if (fields.size() > 1)
        read(info.size, fields[1]);
    return info;
}

std::optional<RTCameraInfo> RTCameraInfo::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
    return parseOrLog("rtinfo:{0} error!", text, parseCamera);
}

float RoleSkinLO::Scale() const
{
    HOTFIX(Scale);
    return scale > 0 ? scale : 1;
}

Ptr<const RoleSkinLO> RoleSkinLO::GetOrCreateByModel(std::string_view body)
{
    HOTFIX_STATIC(GetOrCreateByModel, body);
    static auto& Models = *new std::map<std::string, RoleSkinLO>;
    static int32_t model_start_id = -1000000;
    // Elements of a std::map never move, so the skin's address, also entered in Alls, stays valid
    // as models are added. The first gets id -1000001, the next -1000002.
    auto [model, isNew] = Models.try_emplace(std::string(body));
    auto& skin = model->second;
    if (isNew) {
        skin.id = --model_start_id;
        skin.body = body;
        skin.scale = 1;
        Alls.rows.enter(&skin.id, {0, &skin});
    }
    return &skin;
}

} // namespace Config

std::optional<TQ::ModelPart> TQ::ModelPart::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    return Config::parseOrLog("ModelPart error:{0}", text, Config::parsePart);
}
