/*
 * Turns friends, applicants, pets and skills into list rows. GetDatas pairs each player with the
 * tab he stands on, and FriendMainItemComponent uses that state to choose what the row shows. It
 * has to store its item before it sets stateRoot, because OnStateChanged reads the stored item. A
 * row that gets an item of another type, or a player without playInfo, keeps its former content.
 */
#include "panels/social/friend_rows.h"

#include "modules/friend/friend_module.h"
#include "modules/icon/pet_data.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_data.h"

namespace TQ::UI {

// Gives one item for each player in the given order. The state is repeated in each of them because
// a row sees nothing but its own item.
std::vector<FriendMainItem> FriendMainItem::GetDatas(const std::vector<Player>& players,
                                                     FriendUIState state)
{
    HOTFIX_STATIC(GetDatas, players, state);
    std::vector<FriendMainItem> items;
    for (auto& player : players)
        items.push_back({player, state});
    return items;
}

void FriendMainItemComponent::onCreated()
{
    HOTFIX(onCreated);
    // Added once at creation: SetData runs for each new item and would pile up listeners.
    stateRoot->onStateChange.add([self = Ref(this)] { self->OnStateChanged(); });
}

void FriendMainItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto given = item.as<FriendMainItem>();
    if (!given || !given->player || !given->player->playInfo)
        return;
    data = *given;
    stateRoot->SetState(int32_t(data.state));
    auto& player = *data.player->playInfo;
    roleIcon->SetData(player.sex, player.level);
    commonName->SetData(player.name, player.sex);
    fight->setText(Lang::To("战<size=23>:{0}</size>", player.fight));
    // All five buttons are bound whatever the tab is. Their handlers hold the id by value, so they
    // don't depend on the row's stored item.
    onClick(roleIconBtn, [id = player.id] { PlayerModule::instance->SendViewOther(id); });
    onClick(sendGiftBtn, [id = player.id] { FriendModule::instance->SendPresent(id); });
    onClick(getGiftBtn, [id = player.id] { FriendModule::instance->SendDraw(id); });
    onClick(addBtn, [id = player.id] { FriendModule::instance->SendApply(id); });
    onClick(removeBtn, [id = player.id] { FriendModule::instance->SendDeleteBlack(id); });
}

void FriendMainItemComponent::OnStateChanged()
{
    HOTFIX(OnStateChanged);
    // Only friends have a present state and an online text. The check also covers a row that has
    // had no item yet: its state is None and its player is null, which the lines below would
    // dereference.
    if (data.state != FriendUIState::MyFriends)
        return;
    sendState->CurrentState(FriendModule::instance->HasPresented(data.player->playInfo->id));
    onlineTxt->setText(Lang::To(data.player->online ? "<color=#1ee719>在线</color>"
                                                    : "<color=#9b9b9b>离线</color>"));
}

void FriendApplyItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto applicant = item.as<NetProto::BaseFriendInfoVo>();
    if (!applicant || !applicant->playInfo)
        return;
    auto& player = *applicant->playInfo;
    roleIcon->SetData(player.sex, player.level);
    commonName->SetData(player.name, player.sex);
    fight->setText(std::to_string(player.fight));
    onClick(rejectBtn, [id = player.id] { FriendModule::instance->SendReject(id); });
    onClick(agreeBtn, [id = player.id] { FriendModule::instance->SendAgree(id); });
}

void FriendPetItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    // The icon is given a PetData, so the record is wrapped in one first.
    if (auto pet = recordOf<NetProto::PetVo>(item))
        petIcon->SetData(std::make_shared<PetData>(pet));
}

void FriendSkillItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    // Id and level are enough to build the SkillData; no record of the other player's skill is
    // needed.
    if (auto skill = item.as<FriendSkillItem>())
        skillIcon->SetData(std::make_shared<SkillData>(skill->skillId, skill->skillLv));
}

} // namespace TQ::UI
