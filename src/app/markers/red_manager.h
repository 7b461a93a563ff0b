#pragma once
#include "app/markers/markers.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"

namespace TQ {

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

private:
    bool isInit = false;

    REFLECT_DERIVED(RedPrompt, Component, type, root, button, count, OnBtnClick, SetInfo)
};

/// Knows what is new of one kind.
class IRedDeal : public Referable {
public:
    explicit IRedDeal(RedType redType) : redType(redType) {}
    virtual ~IRedDeal() = default;

    /// What its dots show: whether they are there, and a number, unless that is 0.
    virtual void GetInfo(bool& show, int32_t& count) const = 0;
    /// One of its dots was clicked.
    virtual void OnDeal(RedPrompt& redPrompt) = 0;
    virtual void Notify(); // the dots look again

    const RedType redType;
};

class RedWithCountDeal : public IRedDeal {
public:
    using IRedDeal::IRedDeal;
    void GetInfo(bool& show, int32_t& count) const override;
    void OnDeal(RedPrompt& redPrompt) override;

    int32_t Count = 0;
};

/// Counts as well, and tells nobody how many.
class RedWithOutCountDeal final : public RedWithCountDeal {
public:
    using RedWithCountDeal::RedWithCountDeal;
    void GetInfo(bool& show, int32_t& count) const override;
};

/// Is there until the first click.
class TestRedDeal final : public IRedDeal {
public:
    TestRedDeal() : IRedDeal(RedType::TestClick) {}
    void GetInfo(bool& show, int32_t& count) const override;
    void OnDeal(RedPrompt& redPrompt) override;

    bool isShow = true;
};

/// Counts what is new and shows it at the red dots that are on the screen. A click on one of them
/// takes note of all.
class RedManager : public Referable {
public:
    RedManager();
    RedManager(const RedManager&) = delete;

    void AddType(RedPrompt& prompt);
    void RemoveType(RedPrompt& prompt);
    void AddTypes(const std::vector<Ref<RedPrompt>>& prompts);
    /// Empties the list.
    void Removes(std::vector<Ref<RedPrompt>>& prompts);
    void AddNum(RedType type, int32_t count);
    void SetNum(RedType type, int32_t count);
    void OnRefresh(RedType type);
    void OnRedPromptClick(RedPrompt& prompt);
    /// Null for a kind whose dots never change.
    Ptr<IRedDeal> GetDealByType(RedType type) const;

    static inline Ref<RedManager> current; // the newest one

private:
    std::map<RedType, std::unique_ptr<IRedDeal>> redDeals;
    Markers<RedPrompt> redPrompts;

    REFLECT(RedManager, AddNum, SetNum, OnRefresh, current)
};

} // namespace TQ
