#pragma once
#include "app/markers/markers.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"

namespace TQ {

class RedManager;

/// What can be new behind a button.
enum class RedType : int32_t {
    None,
    TestClick,
    ZuDuiShenQing, // an application to the team
    Activity,
    BangPaiShenQing, // to the guild
    BangPaiFuLi,     // the guild's welfare
    MasterOrApprentice,
    YouJian,        // mail
    HuiHuaAnNiu,    // the button of the chats
    HuiHuaItem,     // one chat
    HaoYouShenQing, // a request of a friend
    QunLiaoYaoQing, // an invitation to a group chat
    HaoYouTianJia,  // adding friends
    HaoYouYeQian,   // the tab of the friends
    HaoYouRuKou,    // the entry to the friends
    Achievement,
    UIMainPanel_Guild
};

/// A red dot at a button, maybe with a number.
class RedPrompt final : public Component {
public:
    /// Once: listens to the button and finds what to show.
    void Init();
    void OnBtnClick();
    void SetInfo(bool show, int32_t count);
    /// The panel around it.
    Ptr<Component> parent() const;

    RedType type{};
    Ref<SceneObject> root; // what is shown; its own object if there is none
    Ref<Button> button;
    Ref<Text> count;
    Ref<RedManager> manager; // while it is on the screen

private:
    bool isInit = false;

    REFLECT_DERIVED(RedPrompt, Component, type, root, button, count, OnBtnClick, SetInfo)
};

/// Counts what is new and shows it at the red dots that are on the screen. A click on one of them
/// takes note of all.
class RedManager : public Referable {
public:
    RedManager();

    void AddTypes(const std::vector<Ref<RedPrompt>>& prompts);
    /// Empties the list.
    void Removes(std::vector<Ref<RedPrompt>>& prompts);
    void AddNum(RedType type, int32_t count);
    void SetNum(RedType type, int32_t count);
    void OnRefresh(RedType type);
    void OnRedPromptClick(RedPrompt& prompt);

private:
    struct Deal {
        bool isCounted = true; // `AddNum` and `SetNum` change it
        bool showsNumber = true;
        int32_t Count = 0;
    };
    std::map<RedType, Deal> redDeals;
    Markers<RedPrompt> redPrompts;

    REFLECT(RedManager, AddNum, SetNum, OnRefresh)
};

} // namespace TQ
