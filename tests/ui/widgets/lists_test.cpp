/*
 * Drives the list views and the combobox through real scroll views and checks which rows exist,
 * what they show and what is selected. Stage builds a window with a scrolling content and one
 * pattern row, and the view under test makes its rows from that pattern. Data goes in through
 * SetDatas, AddDatas or items(), reaches the rows through SetData or UpdateData, and is read back
 * by type. Rows exist only for items in sight, so tests look at a row after scrolling to it.
 * Selection changes and clicks are written to the shared string heard, which has to be cleared
 * before each step that is compared.
 */
#include "engine/content/asset_archive.h"
#include "engine/content/template.h"
#include "engine/types.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "test_files.h"
#include "ui/widgets/item_combobox.h"
#include "ui/widgets/item_list_view_variable_height.h"
#include "ui/widgets/state_list_view.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace Lists {

std::string heard;

struct Mail {
    std::string title;
    REFLECT(Mail, title)
};
using Mails = std::vector<Shared<Mail>>;

// Two states are enough for a selection: 0 is unselected and 1 is selected.
static StateRoot& addState(SceneObject& object)
{
    auto& state = object.add<StateRoot>();
    state.States.resize(2);
    return state;
}

class MailRow : public ItemComponentBase {
public:
    void SetData(const Any& item) override
    {
        auto mail = item.as<Mail>();
        object().setName(mail ? mail->title : "none");
    }
    void SetSelected(bool selected) override
    {
        // The base class switches stateSelected, so leaving this call out would keep the log right
        // but the row's state wrong.
        ItemComponentBase::SetSelected(selected);
        heard += filled("{0}{1} ", selected ? "+" : "-", object().name());
    }
    REFLECT_DERIVED(MailRow, ItemComponentBase)
};

class ChatRow : public ItemHeightComponentBase {
public:
    float Height() const override { return height; }
    // The item is itself the height, so a test decides the size of a row by the number it puts in.
    void SetData(const Any& item) override { height = item.to<float>(); }
    float height = 0;
    REFLECT_DERIVED(ChatRow, ItemHeightComponentBase)
};

class ServerRow : public SListViewItem<Shared<Mail>> {
public:
    void UpdateData() override { object().setName(config ? config->title : "none"); }
    REFLECT_DERIVED(ServerRow, SListViewItem)
};

/// A list of 500 x 1000 units whose rows measure 500 x 100.
template <class View, class Row>
struct Stage {
    // Members are built in the order they are declared, and each object needs its parent: the
    // window comes first, then the content inside it, then the row inside that.
    TestScreen test;
    Image& window = test.addImage("window", {0, 0, 500, 1000});
    ScrollView& scroll = window.object().add<ScrollView>();
    SceneObject& content = test.add("content", {}, &window.object());
    SceneObject& row = test.add("row", {0, 0, 500, 100}, &content);
    View& view = window.object().add<View>();

    Stage()
    {
        // Stretched along the top edge with the pivot at the top, so the content grows downwards
        // as rows are added.
        content.rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0});
        scroll.setContent(&content);
        row.add<Row>();
        row.add<Image>();
    }
};

struct MailList : Stage<ItemTileView, MailRow> {
    MailList()
    {
        // Set on the pattern before Init, so that the rows made from it have a state of their own.
        row.get<MailRow>()->stateSelected = &addState(row);
        view.Init();
        for (int i = 0; i < 100; ++i)
            mails.push_back(std::make_shared<Mail>(filled("{0}", i)));
        view.SetDatas(mails);
        test.engine.frames(1);
    }
    std::string after(const std::function<void()>& step)
    {
        heard.clear();
        step();
        return heard;
    }
    // The row must be in sight, since GetComponent returns null for the others.
    int32_t state(int32_t index) { return view.GetComponent(index)->stateSelected->CurrentState(); }
    Mails mails;
};

class GiftRow : public ItemComponentBase {
public:
    void SetData(const Any& item) override { title->setText(item.text()); }
    Ref<Text> title;
    Ref<Button> take;
    REFLECT_DERIVED(GiftRow, ItemComponentBase, title, take)
};

} // namespace Lists

using namespace Lists;

TEST(ItemTileView, ShowsTheSelectionOnItsRows)
{
    MailList list;
    auto& view = list.view;
    EXPECT_EQ(list.after([&] { view.Select(1); }), "+1 ");
    // A second Init must not lose the selection or tell the rows again, and an index of -1 is
    // ignored, so only the change from 1 to 3 is heard.
    EXPECT_EQ(list.after([&] { view.Select(3), view.Init(), view.Select(-1); }), "-1 +3 ");
    EXPECT_EQ(list.state(3), 1);
    EXPECT_EQ(list.state(1), 0);
    // The flag scrolls to the chosen item. Rows filled anew on the way also report their state, so
    // only the start of the log is compared.
    EXPECT_EQ(list.after([&] { view.Select(list.mails[50], true); }).substr(0, 3), "-3 ");
    EXPECT_EQ(list.state(50), 1);
    EXPECT_EQ(view.GetComponent(3), nullptr) << "out of sight";
    // Items are found by identity: this new Mail is not in the list, so nothing changes.
    EXPECT_EQ(list.after([&] { view.Select(std::make_shared<Mail>(), true); }), "");
    view.ScrollToTop();
    view.SelectLastSelectedIndex();
    EXPECT_EQ(list.state(50), 1) << "scrolled to again";
    view.DeselectAll();
    EXPECT_EQ(view.SelectedIndex(), -1);
    // DeselectAll also forgets the last index, so SelectLastSelectedIndex falls back to the first
    // item, 0.
    view.ScrollToTop();
    view.SelectLastSelectedIndex();
    EXPECT_EQ(view.SelectedIndex(), 0);

    view.multiple = true;
    view.Select(2);
    // Item 0 is still selected and 2 has joined it. A refresh tells every row in sight its state
    // from the top down, hence +0 -1 +2.
    EXPECT_EQ(list.after([&] { view.updateItems(); }).substr(0, 9), "+0 -1 +2 ");
    view.useSelectedEffect = false;
    EXPECT_EQ(list.after([&] { view.updateItems(), view.Select(1); }), "");
    view.SetDatas(Mails());
    EXPECT_EQ(view.GetComponent(0), nullptr);
    // An empty list has no first item to fall back to, so the index stays at -1.
    view.SelectLastSelectedIndex();
    EXPECT_EQ(view.SelectedIndex(), -1);
}

TEST(ItemTileView, HandsItsItemsOutByType)
{
    MailList list;
    auto& view = list.view;
    using Pointer = Shared<Mail>;
    // Without an index the selected item is meant, and nothing is selected yet.
    EXPECT_EQ(view.GetData<Pointer>(), nullptr);
    // These land behind the hundred mails: the empty item at 100 and the number 7 at 101.
    view.AddDatas(std::vector<Any>{Any(), 7});
    EXPECT_EQ(view.GetData<Mail*>(3), list.mails[3].get());
    EXPECT_EQ(view.GetData<Pointer>(100), nullptr) << "an empty item is no error";
    EXPECT_EQ(view.GetData<int>(101), 7);

    // Starts at 1 to show that an empty item counts as success and overwrites the target with the
    // default 0. A mail is no int and fails.
    int number = 1;
    EXPECT_TRUE(view.TryGetData(100, number));
    EXPECT_EQ(number, 0);
    EXPECT_FALSE(view.TryGetData(0, number));
    // A wrong type and an index past the end both give null, but each logs its own error.
    expectError("ItemTileView获取数据类型失败:源int,打算获取std.shared_ptr<Lists.Mail>");
    EXPECT_EQ(view.GetData<Pointer>(101), nullptr);
    expectError("window has no item 102, only 102");
    EXPECT_EQ(view.GetData<Pointer>(102), nullptr);

    view.multiple = true;
    for (int32_t index : {5, 2, 101, 3})
        view.Select(index);
    Mails some;
    // Items come in the order they were selected, and the int at 101 ends the collection: 5 and 2
    // are already in, 3 is never reached.
    EXPECT_FALSE(view.TryGetDatas(some));
    EXPECT_EQ(some, (Mails{list.mails[5], list.mails[2]}));
    view.DeselectIndicies({101, 2});
    EXPECT_EQ(view.GetDatas<Pointer>(), (Mails{list.mails[5], list.mails[3]}));
    view.SetDatas(list.mails);
    EXPECT_EQ(view.GetDataSource<Pointer>(), list.mails);
}

TEST(ItemTileView, TellsHowFarItIsPulledOverItsEnd)
{
    MailList list;
    std::vector<float> pulled;
    list.view.onScrollOverBottom = [&](float way) { pulled.push_back(std::round(way)); };
    // A hundred rows of 100 units in a window of 1000 end at 10000 - 1000 = 9000. So 8000 is
    // silent, 9000 reports 0 and 9070 reports 70.
    list.scroll.setContentPosition({0, 8000});
    EXPECT_TRUE(pulled.empty());
    list.scroll.setContentPosition({0, 9000});
    list.scroll.setContentPosition({0, 9070});
    EXPECT_EQ(pulled, (std::vector{0.0f, 70.0f}));
    list.view.SetDatas(Mails());
    pulled.clear();
    // Without items there is no end to pull over, so the same movement reports nothing.
    list.scroll.setContentPosition({0, 30});
    EXPECT_TRUE(pulled.empty());
}

TEST(VariableHeightList, MeasuresItsRows)
{
    Stage<ItemListViewVariableHeight, ChatRow> stage;
    auto& view = stage.view;
    view.SetDatas(std::vector{50.0f, 300.0f});
    view.Init();
    // Items given before Init are kept and this one joins them: 50 + 300 + 900 = 1250 units of
    // content.
    view.AddData(900.0f);
    stage.test.engine.frames(1);
    EXPECT_EQ(stage.content.rect()->size().y, 1250);
    EXPECT_EQ(view.GetComponent(1)->object().rect()->size().y, 300);
    EXPECT_EQ(view.GetDataSource<float>(), (std::vector{50.0f, 300.0f, 900.0f}));
    view.ScrollToBottom();
    // At the bottom the window shows 250 to 1250, while row 0 covers 0 to 50.
    EXPECT_EQ(view.GetComponent(0), nullptr);
    // The view wraps its items together with their height, so the message names the wrapper. The
    // caller gets the default value of the type it asked for.
    expectError("window holds a TQ.UI.ItemHeightData<float>, no int");
    EXPECT_EQ(view.GetData<int>(0), 0);
    // Emptying the items directly, past the methods of the view, must drop the rows as well.
    view.items().clear();
    EXPECT_EQ(view.GetComponent(2), nullptr);
}

// Clicks rows 0, 2 and 2 again and returns the names reported by OnSelectItem, followed by the
// state of each row after the items have changed places.
template <class View>
static std::string clickSelectedRow()
{
    Stage<View, ServerRow> stage;
    auto& pattern = *stage.row.template get<ServerRow>();
    pattern.selectSR = &addState(stage.row);
    stage.view.OnSelectItem = [](ServerRow& row) { heard += row.object().name() + " "; };
    stage.view.startView();
    Mails servers;
    for (const char* name : {"a", "b", "c"})
        servers.push_back(std::make_shared<Mail>(name));
    stage.view.items().replace(ItemList::Items(servers.begin(), servers.end()));
    auto click = [&](int32_t index) {
        cast<ServerRow>(stage.view.row(index))->selectSR->onClick.fire();
    };
    heard.clear();
    click(0);
    click(2);
    click(2);
    EXPECT_EQ(stage.view.selectConfig, servers[2]);
    // The selection belongs to the item and not to its index: c moves from row 2 to row 1, so the
    // states read 010.
    std::swap(servers[1], servers[2]);
    stage.view.items().replace(ItemList::Items(servers.begin(), servers.end()));
    for (int32_t i = 0; i < 3; ++i)
        heard += filled("{0}", cast<ServerRow>(stage.view.row(i))->SSR()->CurrentState());
    return heard;
}

TEST(StateLists, SelectByTheStateOfTheirRows)
{
    // Both views select alike but differ on a repeated click: the list view reports c twice, the
    // tile view once.
    EXPECT_EQ((clickSelectedRow<SListView<ServerRow, Shared<Mail>>>()), "a c c 010");
    EXPECT_EQ((clickSelectedRow<STileView<ServerRow, Shared<Mail>>>()), "a c 010");
}

TEST(ItemCombobox, ShowsTheChosenItem)
{
    MailList list;
    SceneObject& box = list.test.add("box", {500, 0, 200, 50});
    SceneObject& current = list.test.add("current", {}, &box);
    SceneObject& above = list.test.add("above", {0, 0, 750, 1334});
    auto& combobox = box.add<ItemCombobox>();
    auto write = [&](auto name, const Any& value) {
        // The fields are looked up by name in the reflected type ComboboxView, so the object must
        // be handed over as that base class.
        typeOf<ComboboxView>().field(name)->set(static_cast<ComboboxView*>(&combobox), value);
    };
    write("list", Ref<ListView>(&list.view));
    write("current", Ref<ListRow>(&current.add<MailRow>()));
    // The list, the current row, the canvas and the state are all in place before Init, which is
    // followed by a hidden list.
    combobox.ListCanvas = &above;
    combobox.currentSr = &addState(box);
    combobox.Init();
    combobox.SetDatas(list.mails);
    EXPECT_FALSE(list.view.object().activeSelf());
    combobox.ShowList();
    EXPECT_EQ(combobox.currentSr->CurrentState(), 1);
    // While open, the list hangs under ListCanvas instead of its own window. Choosing an item
    // writes it into the current row, returns the state to 0 and hides the list again.
    EXPECT_EQ(list.view.object().parent(), &above);
    combobox.Select(4);
    EXPECT_EQ(current.name(), "4");
    EXPECT_EQ(combobox.currentSr->CurrentState(), 0);
    EXPECT_FALSE(list.view.object().activeSelf());
}

TEST(ItemTileView, FillsRowsThatItsTemplateLeavesOpen)
{
    TestScreen test;
    registerEngineTypes();
    auto archive = AssetArchive::openFolder(testFile("../content").string());
    auto plain = archive->loadNow<Template>("Assets/Tovu/Plain/RecyclingView.object");
    auto& list = plain->instantiate(&test.canvas.object()).add<ItemTileView>();
    list.SetDatas(std::vector{"too early", "for rows"});
    // Nothing here sets title or take, yet both are used below: Init has to give the rows a
    // GiftRow and find its parts in the template.
    list.Init<GiftRow>();
    list.SetDatas(std::vector{"shoes", "hat", "ring"});
    test.engine.frames(2);
    auto& row = dynamic_cast<GiftRow&>(*list.GetComponent(1));
    EXPECT_EQ(row.title->text(), "hat");
    int taken = 0;
    row.take->onClick.add([&] { ++taken; });
    // One press lands on the button and one on the title. Only the first may count in taken, and
    // row 1 ends up selected.
    for (SceneObject* place : {&row.take->object(), &row.title->object()}) {
        test.press(test.pixelOf(*place));
        test.lift(test.pixelOf(*place));
    }
    EXPECT_EQ(taken, 1);
    EXPECT_EQ(list.SelectedIndex(), 1);
    EXPECT_EQ(list.rows().size(), 3u) << "none is left of the first ones";
}
