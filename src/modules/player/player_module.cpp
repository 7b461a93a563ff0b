/*
 * Keeps the player's record and derives level, experience, attributes and combat power from it.
 * The server sync fills playerVo; until then record() supplies a blank player, which spares the
 * simple getters a null check. AttrDict depends on the level alone, so UpdateAttribute has to
 * follow whenever the level changes. What other modules contribute is merged on demand into two
 * different sums, one for battle and one for combat power, and GetFight keeps the latter in
 * keptSum while it runs.
 */
#include "modules/player/player_module.h"

#include "app/sdk/unite_sdk.h"
#include "config/lang.h"
#include "config/needs.h"
#include "config/records/combat/role.h"
#include "config/records/content/guide.h"
#include "config/records/growth/attribute.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/armor/armor_module.h"
#include "modules/attributes.h"
#include "modules/barrack/barrack_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/icon/item_data.h"
#include "modules/item/item_module.h"
#include "modules/needs.h"
#include "modules/pet/pet_module.h"
#include "modules/player/attribute_common.h"
#include "modules/skill/skill_module.h"
#include "modules/train/train_module.h"

namespace TQ {

using Config::LevelSettingLO;

/// While combat power is counted, which asks for every attribute by itself.
static std::optional<Config::AttributeMap> keptSum;

// The result refers into playerVo or to the static blank. Don't hold it across a sync, which
// replaces playerVo.
const NetProto::PlayerVo& PlayerModule::record() const
{
    static const NetProto::PlayerVo nobody{.sex = Sex::MALE};
    return playerVo ? *playerVo : nobody;
}

void PlayerModule::OnAwake()
{
    HOTFIX(OnAwake);
    hear(*this, NetProto::RewardType::EXP, &PlayerModule::OnExp);
}

void PlayerModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // Must come before UpdateAttribute, which reads the level from this record. Data of another
    // type leaves playerVo null, and the level then reads as that of the blank player.
    playerVo = recordOf<NetProto::PlayerVo>(data);
    UpdateAttribute();
}

void PlayerModule::OnStart(const Any& data)
{
    HOTFIX(OnStart, data);
    needs::setShownFight(GetFight());
}

void PlayerModule::SendUpdateNotice(const std::string& notice, Action onDone)
{
    HOTFIX(SendUpdateNotice, notice, onDone);
    send_updateNotice(notice, onSuccess([self = Ref(this), notice, onDone] {
                          // The record is looked up when the reply arrives, as a sync may have
                          // replaced it since the request. Updating it here lets GetNotice answer
                          // the new text before onDone runs.
                          if (self->playerVo)
                              self->playerVo->notice = notice;
                          run(onDone);
                      }));
}

void PlayerModule::SendViewOther(int64_t otherId)
{
    HOTFIX(SendViewOther, otherId);
    send_viewOther(otherId, onSuccess([](const NetProto::OtherPlayerVo& other) {
                       needs::showPanel("PlayerInfoPanel", {other}, true);
                   }));
}

// The reward brings the level reached and the experience gained; the price of each level passed is
// taken off. At level 5 with 80, a gain of 50 that reaches level 6 leaves 30 if the row of level 5
// asks for 100.
void PlayerModule::OnExp(const NetProto::RewardResult& reward)
{
    HOTFIX(OnExp, reward);
    auto gain = recordOf<NetProto::CurrentInfo>(reward.contents);
    if (!gain || !playerVo)
        return Log::Error("experience without a level: {0}", reward.contents);
    int64_t exp = plus(playerVo->exp, gain->exp);
    for (int32_t level = playerVo->level; level < gain->level; ++level) {
        auto row = LevelSettingLO::Get(level);
        // Leaves before anything is written, so level and experience stay as they were and no
        // event fires.
        if (!row)
            return;
        exp = minus(exp, row->exp);
    }
    playerVo->exp = exp;
    // Stores the new level and compares the old one with it in one step. UpdateAttribute goes
    // first inside, because GetFight adds up the AttrDict it sets.
    if (std::exchange(playerVo->level, gain->level) != gain->level) {
        UpdateAttribute();
        needs::setShownFight(GetFight()); // the next gain counts without the level's
        if (UniteSDK::current)
            UniteSDK::current->UploadRoleData(UploadActionType::RoleUpdate);
    }
    // Fires for a gain within the same level too, so listeners must not take it as proof of a new
    // one.
    Event.fireEvent(EventID::PlayerLevelChange);
    Event.FireEvent(EventID::CheckGA, GAType::PlayerLevel);
}

/// The rewards themselves have reached their features by now.
void PlayerModule::onRec_pushLevelRewards(const std::vector<NetProto::RewardResult>& rewards)
{
    HOTFIX(onRec_pushLevelRewards, rewards);
}

std::string PlayerModule::GetName() const
{
    HOTFIX(GetName);
    return record().name;
}

int64_t PlayerModule::GetShortId() const
{
    HOTFIX(GetShortId);
    return record().shortId;
}

int64_t PlayerModule::GetLongId() const
{
    HOTFIX(GetLongId);
    return record().id;
}

PlayerModule::Sex PlayerModule::GetSex() const
{
    HOTFIX(GetSex);
    return record().sex;
}

int32_t PlayerModule::GetLevel() const
{
    HOTFIX(GetLevel);
    return record().level;
}

int64_t PlayerModule::GetExp() const
{
    HOTFIX(GetExp);
    return record().exp;
}

int64_t PlayerModule::GetMaxExp() const
{
    HOTFIX(GetMaxExp);
    auto row = LevelSettingLO::TryGetValue(GetLevel());
    // Without a record the level is only the blank player's, so a row found for it must not count.
    return row && playerVo ? row->exp : 0;
}

std::string PlayerModule::GetNotice() const
{
    HOTFIX(GetNotice);
    auto& notice = record().notice;
    return notice.empty() ? Lang::To("这个家伙很懒，什么都没有留下！") : notice;
}

int32_t PlayerModule::GetFight() const
{
    HOTFIX(GetFight);
    if (!playerVo)
        return 0;
    // FightOf asks for more than twenty attributes through GetSumAttrValue. With the sum kept,
    // each is a lookup in one map instead of a new merge.
    keptSum = PlayerMergeAttributesDic();
    // A shared_ptr runs its deleter even for a null pointer, so the sum is dropped on every way
    // out, exceptions included. If it stayed, GetSumAttrValue would go on answering old values.
    std::shared_ptr<void> end(nullptr, [](void*) { keptSum.reset(); });
    float fight = Config::AttributeCommon::GetSumFight();
    // Pets and skills bring finished power of their own, as PlayerMergeAttributesDic has no
    // attributes of theirs.
    if (auto& pets = PetModule::instance)
        fight += pets->PetSumFight();
    if (auto& skills = SkillModule::instance)
        fight += skills->SkillSumFight();
    return saturate<int32_t>(fight);
}

bool PlayerModule::IsSelf(int64_t id) const
{
    HOTFIX(IsSelf, id);
    // The check for a record keeps the blank player's id from matching before the login.
    return playerVo && playerVo->id == id;
}

int32_t PlayerModule::GetRoleSkinID(Sex sex)
{
    HOTFIX_STATIC(GetRoleSkinID, sex);
    return sex == Sex::FEMALE ? 2 : 1;
}

std::string PlayerModule::GetIcon(Sex sex)
{
    HOTFIX_STATIC(GetIcon, sex);
    auto row = Config::RoleSkinLO::TryGetValue(GetRoleSkinID(sex));
    return row ? row->icon : "";
}

std::string PlayerModule::GetIconEx(Sex sex)
{
    HOTFIX_STATIC(GetIconEx, sex);
    return filled("img_touxiang_{0}", GetRoleSkinID(sex));
}

// Unlike PlayerMergeAttributesDic this takes in skills and armour but not fashion, so a new source
// of attributes has to be considered for each sum. EquipModule must exist here; the modules tested
// below may be absent.
PlayerModule::AttributeMap PlayerModule::GetTotalAttrDict() const
{
    HOTFIX(GetTotalAttrDict);
    auto& equip = *EquipModule::instance;
    AttributeMap all = Config::AttributeConfigLO::NeedShowAttributes();
    all += AttrDict;
    // The defaults count only while no weapon is worn in ARMS.
    if (!equip.HasEquipOnPart(NetProto::PartType::ARMS))
        all += DefaultAttrDict();
    all += equip.AttrDict;
    if (auto& skills = SkillModule::instance)
        all += skills->SkillMergeAttributesDic();
    if (auto& barrack = BarrackModule::instance)
        all += barrack->AttrDict;
    if (auto& armor = ArmorModule::instance)
        all += armor->AttrDict;
    if (auto& training = TrainModule::instance)
        all += training->TrainAttributesDic();
    return all;
}

PlayerModule::AttributeMap PlayerModule::PlayerMergeAttributesDic() const
{
    HOTFIX(PlayerMergeAttributesDic);
    AttributeMap all = AttrDict;
    if (auto& equip = EquipModule::instance)
        all += equip->AttrDict;
    if (auto& barrack = BarrackModule::instance)
        all += barrack->AttrDict;
    if (auto& fashion = FashionModule::instance) {
        all += fashion->FashionPropertyMergeAttributesDic();
        all += fashion->FashionTalentPropertyMergeAttributesDic();
    }
    if (auto& training = TrainModule::instance)
        all += training->TrainAttributesDic();
    return all;
}

// Returns a reference, hence the static empty map for a sex without a row.
const PlayerModule::AttributeMap& PlayerModule::DefaultAttrDict() const
{
    HOTFIX(DefaultAttrDict);
    static const AttributeMap none;
    auto row = Config::RoleConfigLO::TryGetValue(GetSex());
    return row ? row->defaultAttr : none;
}

float PlayerModule::GetAttrValue(std::string_view name) const
{
    HOTFIX(GetAttrValue, name);
    return valueOf(AttrDict, name);
}

float PlayerModule::GetSumAttrValue(std::string_view name) const
{
    HOTFIX(GetSumAttrValue, name);
    return keptSum ? valueOf(*keptSum, name) : valueOf(PlayerMergeAttributesDic(), name);
}

void PlayerModule::UpdateAttribute()
{
    HOTFIX(UpdateAttribute);
    auto row = LevelSettingLO::TryGetValue(GetLevel());
    // Replaces the attributes of the former level rather than adding to them; a level without a
    // row leaves none.
    AttrDict = row ? row->property : AttributeMap();
}

std::vector<UI::PackItem> PlayerModule::GetPackItems(UI::PackType type) const
{
    HOTFIX(GetPackItems, type);
    std::vector<UI::PackItem> all;
    // All passes both conditions and lists equipment before items; Equip passes only this one, and
    // any other type only the next.
    if (type == UI::PackType::All || type == UI::PackType::Equip)
        for (auto& equip : EquipModule::instance->GetAll(true))
            all.push_back({equip});
    if (type != UI::PackType::Equip)
        for (auto& item : ItemModule::instance->GetAll(type))
            all.push_back({item});
    return all;
}

} // namespace TQ

DESCRIBE(TQ::PlayerModule);
