/*
 * Fills a panel about another player from one message and binds the buttons that act on that
 * player. Showing and refreshing take the same path: OnRefresh checks the message, copies it into
 * Data, and then the Show methods read only Data. The friend buttons come last, because they
 * depend on a list that has to be fetched first. Each Show method also hides the blocks that have
 * nothing to show, so that nothing of an earlier player stays behind.
 */
#include "panels/player/player_info_panel.h"

#include "config/records/combat/skill.h"
#include "config/records/growth/train.h"
#include "engine/reflection/adapt.h"
#include "modules/common/common_module.h"
#include "modules/friend/friend_module.h"
#include "net/messages/fight.h"
#include "panels/answers.h"
#include "panels/social/chat_ui_data.h"
#include "panels/social/friend_rows.h"

namespace TQ::UI {

void PlayerInfoPanel::OnInit()
{
    HOTFIX(OnInit);
    playerEquip->Init();
    attributeView->Init();
    trainView->Init();
    for (auto& list : {petsView, basicSkillView, advanceSkillView})
        list->Init();
}

void PlayerInfoPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    OnRefresh(args);
}

void PlayerInfoPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto other = fit<NetProto::OtherPlayerVo>(args);
    // Everything below dereferences baseInfo without asking again, so a message without it must
    // stop here.
    if (!other || !other->baseInfo)
        return Hide(false);
    // A copy, since clicks and the answer about friends read Data long after args is gone. It has
    // to be set before the Show calls.
    Data = *other;
    ShowPlayer();
    ShowGrowth();
    ShowSkills();
    ShowButtons();
}

void PlayerInfoPanel::ShowPlayer()
{
    HOTFIX(ShowPlayer);
    auto card = CommonModule::PlayerInfo(*Data.baseInfo);
    card.sign = Data.notice;
    if (card.sign.empty())
        card.sign = Lang::To("这个家伙很懒，什么都没有留下！");
    playerInfo->SetData(card, {});

    playerEquip->SetData(CommonModule::PlayerEquip(Data), {});
    // Reads the equipment back from the widget, so SetData must have run first. An empty weapon
    // slot gives the model the code 0.
    auto& weapon = playerEquip->Data.equips.at(size_t(NetProto::PartType::ARMS));
    playerEquip->role->SetPlayerModelWithFashion(
        {card.sex, Data.wearFashion, weapon ? weapon->code : 0});
}

void PlayerInfoPanel::ShowGrowth()
{
    HOTFIX(ShowGrowth);
    Config::AttributeMap attributes;
    for (auto [attribute, value] : Data.propertyMap)
        attributes[toText(attribute)] = float(value);
    attributeView->SetData(attributes);

    setShown(petInfo, !Data.battlePet.empty());
    petsView->SetDatas(Data.battlePet);

    // A level without a row hides the block and passes an empty map, which replaces the attributes
    // of the player shown before.
    auto training = Config::TrainLevelConfigLO::TryGetValue(Data.trainLv);
    setShown(trainInfo, training && !training->propertyStr.empty());
    trainView->SetData(training ? training->propertyStr : Config::AttributeMap());
}

void PlayerInfoPanel::ShowSkills()
{
    HOTFIX(ShowSkills);
    // Keeps the skills of one type. Those without a config row, or of a type that neither call
    // below asks for, appear nowhere. With one PROPERTY skill and no ACTIVE one, the basic block
    // shows one tile and the advanced block is hidden.
    auto show = [&](SkillType type, auto& block, auto& list) {
        std::vector<FriendSkillItem> skills;
        for (auto [id, level] : Data.skillInfoMap)
            if (auto row = Config::SkillConfigLO::TryGetValue(id); row && row->skillType == type)
                skills.push_back({id, level});
        setShown(block, !skills.empty());
        list->SetDatas(skills);
    };
    show(SkillType::PROPERTY, basicSkillInfo, basicSkillView);
    show(SkillType::ACTIVE, advanceSkillInfo, advanceSkillView);
}

// Shows or hides the button and binds its click. The id is captured by value, so the click acts on
// the player it was bound for. Through std::invoke, send may be a method of FriendModule or a
// function that takes the module and the id. The panel hides right after sending, without waiting
// for an answer.
template <class Send>
void PlayerInfoPanel::offer(const Ref<Button>& button, bool isOffered, Send send)
{
    setShown(button, isOffered);
    onClick(button, this, [id = Data.baseInfo->id, send](auto& self) {
        std::invoke(send, *FriendModule::instance, id);
        self.Hide(true);
    });
}

void PlayerInfoPanel::ShowButtons()
{
    HOTFIX(ShowButtons);
    bool isBlocked = FriendModule::instance->IsBlacklist(Data.baseInfo->id);
    // Wrapped in a lambda because SendBlack takes a second argument, which offer doesn't supply.
    offer(addBlackBtn, !isBlocked, [](auto& friends, int64_t who) { friends.SendBlack(who, {}); });
    offer(removeBlackBtn, isBlocked, &FriendModule::SendDeleteBlack);
    onClick(chatBtn, [with = ChatUIData{Data.baseInfo->id, Data.baseInfo->name}] {
        showPanel("ChatPanel", with);
    });
    setShown(addFriendBtn, false); // until the list of friends is there
    setShown(removeFriendBtn, false);
    FriendModule::instance->SendGetAllFriend(whileShown(this, &PlayerInfoPanel::OfferFriendship));
}

// Runs once the friend list has been answered, and shows exactly one of the two buttons. It reads
// Data at that moment, so after a refresh it decides for the newer player.
void PlayerInfoPanel::OfferFriendship()
{
    HOTFIX(OfferFriendship);
    bool isFriend = FriendModule::instance->IsFriend(Data.baseInfo->id);
    offer(addFriendBtn, !isFriend, &FriendModule::SendApply);
    offer(removeFriendBtn, isFriend, &FriendModule::SendDeleteFriend);
}

} // namespace TQ::UI
