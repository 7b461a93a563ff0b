/*
 * Turns template texts into trees of objects and checks layout boxes, references between objects,
 * included templates, and the problems reported for texts that make no sense. Most tests read a
 * text directly or load it from an archive written in memory; the archive tests also open one from
 * a file, damage one and replace a scene. References are looked up once the tree stands, which is
 * why many tests compare the object a reference found with the one expected. The types defined
 * here are registered by the fixture or by the test that needs them.
 */
#include "log_guard.h"
#include "test_engine.h"

#include "engine/content/asset_archive.h"
#include "engine/content/scene_load.h"
#include "engine/content/template.h"
#include "engine/draw/shader.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/ui/control.h"

#include <gtest/gtest.h>

namespace {

enum class Side : int32_t { Left, Right };

struct Page {
    std::string title;
    Ref<SceneObject> root;
    REFLECT(Page, title, root)
};

struct Book : Component {
    int32_t pages = 0;
    float price = 0;
    Side side = Side::Left;
    Color color;
    std::vector<Page> content;
    Ref<Book> next;
    // Filled by a path into the archive, not by an object in the tree, and empty again once that
    // archive is unloaded.
    Ref<Template> row;
    std::optional<int32_t> limit;
    REFLECT_DERIVED(Book, Component, pages, price, side, color, content, next, row, limit)
};

// Derived from Book, so a text that says Book may also mean a component of this type that is
// already there.
struct uBook : Book {
    REFLECT_DERIVED(uBook, Book)
};

/// Gets a plain picture if a template has none.
struct Cover : Component {
    Ref<SceneObject> picture;
    // Names the base class, so the field declared here does take part in getting plain elements.
    const Type* plainElementsFrom() const override { return &typeOf<Component>(); }
    REFLECT_DERIVED(Cover, Component, picture)
};

Bytes bytes(std::string_view text)
{
    auto view = bytesOf(text);
    return Bytes(view.begin(), view.end());
}

struct TemplateTest : testing::Test {
    // The engine is a member and thus exists before this body runs.
    TemplateTest() { registerTypes({&typeOf<Book>(), &typeOf<Button>()}); }
    TestEngine engine;
};

// Fails the running test for each reported problem, so it suits texts that should have none. Tests
// about problems call readTemplate themselves.
std::unique_ptr<SceneObject> read(std::string_view text)
{
    std::vector<ContentProblem> problems;
    auto tree = readTemplate(text, "Root", problems);
    for (auto& problem : problems)
        ADD_FAILURE() << problem.text;
    return tree;
}

TEST_F(TemplateTest, BoxesKeepTheirDistancesToTheEdges)
{
    // The parent's edges lie at -200 and 200, and at -100 and 100. In the second case the width is
    // 400 - 10 - 30 = 360, and the lower edge is at 100 - 20 - 50 = 30. In the last one y places
    // the middle, whatever the pivot: 10 - 40 / 2 = -10.
    struct {
        const char* box;
        Vector2 lowerLeft, size; // from the middle of 400 x 200
    } cases[] = {
        {R"("box": 10)", {-190, -90}, {380, 180}},
        {R"("box": {"left": 10, "right": 30, "top": 20, "height": 50})", {-190, 30}, {360, 50}},
        {R"("box": {"right": 10, "width": 60, "bottom": 5, "height": 50})", {130, -95}, {60, 50}},
        {R"("box": {"width": 60, "x": 100, "height": 50})", {70, -25}, {60, 50}},
        {R"("rect": {"pivot": [0, 1], "sizeDelta": [30, 40]}, "box": {"right": 0, "y": 10})",
         {170, -10},
         {30, 40}},
    };
    for (auto& [box, lowerLeft, size] : cases) {
        auto tree = read(R"({"rect": {"sizeDelta": [400, 200]}, "children": {"A": {)" +
                         std::string(box) + "}}}");
        auto& child = *tree->find("A");
        Rect rect = child.rect()->rect();
        // The position is that of the pivot, and the rectangle starts relative to the pivot, so
        // their sum is the lower left corner.
        EXPECT_EQ(child.localPosition().xy() + Vector2(rect.x, rect.y), lowerLeft) << box;
        EXPECT_EQ(child.rect()->size(), size) << box;
    }
}

TEST_F(TemplateTest, ReferencesMeanTheNearestObjectThatFits)
{
    // A field that the text leaves out is looked up by its own name. The root's child called next
    // has no Book and does not fit, so B/next is taken. A finds the B below itself before the one
    // beside it, while B/next has to look outside its own branch. C says null and stays empty,
    // although its child would fit.
    auto tree = read(R"({"Book": {}, "children": {
        "next": {},
        "A": {"Book": {"next": "B"}, "children": {"Deep": {"children": {"B": {"Book": {}}}}}},
        "B": {"Book": {"next": "."}, "children": {"next": {"Book": {"next": "Deep/B"}}}},
        "C": {"Book": {"next": null}, "children": {"next": {"Book": {"next": ""}}}}}})");
    auto book = [&](const char* path) {
        // An empty path means the root itself.
        return (*path ? tree->find(path) : Ptr(&*tree))->get<Book>();
    };
    std::pair<const char*, const char*> cases[] = {
        {"", "B/next"}, {"A", "A/Deep/B"}, {"B", "B"}, {"B/next", "A/Deep/B"}, {"C/next", ""}};
    for (auto [from, to] : cases)
        EXPECT_EQ(book(from)->next.get(), book(to)) << from;
    EXPECT_FALSE(book("C")->next);
}

constexpr const char* shelf = R"({
  // comments are welcome
  "layer": 5, "position": [1, 2, 3],
  "Book": {"pages": 300, "price": 9.5, "side": "Right", "color": "#ff000080",
           "next": "Second", "row": "Assets/row.object", "limit": 7,
           "content": [{"title": "一", "root": "Second/Mark"}, {"title": "二"}]},
  "children": {
    "Second": {"active": false, "Book": {"pages": 1, "next": ""},
               "children": {"Mark": {"rotation": [0, 0, 90]}}},
    "Third": {"include": "Assets/row.object", "Book": {"price": 2}}
  }
})";

} // namespace

TEST_F(TemplateTest, BuildsTheTreeThatTheTextDescribes)
{
    // The templates share one archive, so the shelf can find the row by its path, both as a
    // reference and as an include.
    auto archive = AssetArchive::openBytes(writeArchive(
        {{"Assets/row.object", bytes(R"({"Book": {"pages": 5}, "children": {"Inner": {}}})")},
         {"Assets/shelf.object", bytes(shelf)}}));
    auto loaded = archive->loadNow<Template>("Assets/shelf.object");
    ASSERT_TRUE(loaded);
    auto& root = loaded->instantiate();
    EXPECT_EQ(root.name(), "shelf");
    EXPECT_EQ(root.layer(), 5);
    EXPECT_EQ(root.localPosition(), Vector3(1, 2, 3));
    auto& book = *root.get<Book>();
    EXPECT_EQ(book.pages, 300);
    EXPECT_EQ(book.side, Side::Right);
    // The last two hex digits are the alpha: 80 is 128.
    EXPECT_EQ(Color32(book.color), Color32(255, 0, 0, 128));
    EXPECT_EQ(book.limit, 7);
    ASSERT_EQ(book.content.size(), 2u);
    // The path inside a list element is resolved from the object that holds the component.
    EXPECT_EQ(book.content[0].root.get(), root.find("Second/Mark"));
    EXPECT_EQ(book.content[1].title, "二");
    // The two books refer to each other, which works because references are set after both exist.
    EXPECT_EQ(book.next->next.get(), &book);
    EXPECT_EQ(book.row.get(), archive->loadNow<Template>("Assets/row.object"));
    EXPECT_FALSE(root.find("Second")->activeSelf());
    EXPECT_EQ(root.find("Third")->get<Book>()->pages, 5); // included, then refined
    EXPECT_EQ(root.find("Third")->get<Book>()->price, 2);
    EXPECT_TRUE(root.find("Third/Inner"));
    // The objects already built stay, but the reference to the unloaded template has to become
    // empty by itself.
    archive->unload();
    EXPECT_FALSE(book.row);
}

TEST_F(TemplateTest, ComponentsMayBeginWithASmallLetter)
{
    registerTypes({&typeOf<uBook>()});
    auto tree = read(R"({"uBook": {"pages": 7}})");
    ASSERT_TRUE(tree->get<uBook>());
    EXPECT_EQ(tree->get<uBook>()->pages, 7);
}

TEST_F(TemplateTest, AShadowStandsBesideAnOutlineAndNothingElseBesideWhatItIs)
{
    registerTypes({&typeOf<MeshEffect>(), &typeOf<Shadow>(), &typeOf<Outline>(), &typeOf<uBook>()});
    // The second entry finds a component that already is a Book and refines it, so there is one
    // component with both values.
    auto shelf = read(R"({"uBook": {"pages": 7}, "Book": {"price": 3}})");
    ASSERT_EQ(shelf->components().size(), 1u) << "else both would take a click";
    EXPECT_EQ(shelf->get<uBook>()->price, 3);
    // MeshEffect adds no third component; its setting goes to the first one that fits, the
    // Outline.
    auto tree = read(R"({"Outline": {}, "Shadow": {}, "MeshEffect": {"enabled": false}})");
    ASSERT_EQ(tree->components().size(), 2u);
    EXPECT_FALSE(tree->get<Outline>()->isEnabled()) << "an abstract class means what is there";
}

TEST_F(TemplateTest, WhatAnIncludedTemplateSetsToNullStaysEmpty)
{
    registerTypes({&typeOf<Cover>()});
    // The null and a child that would fit stand in the same template here.
    auto archive = AssetArchive::openBytes(writeArchive({{"Assets/row.object", bytes(R"({
        "Book": {"next": null}, "Cover": {"picture": null},
        "children": {"next": {"Book": {}}, "Open": {"Book": {}}}})")}}));
    // Row refines what the include brought: the path Open/next adds a child below an included one,
    // and Cover sets something other than its picture. More gives Book as a list, which adds a
    // second Book in place of refining the first.
    auto tree = read(R"({"children": {
        "Row": {"include": "Assets/row.object", "children": {
            "Open/next": {"Book": {}}, "Open": {"Book": {"pages": 3}}},
            "Book": {"pages": 2}, "Cover": {"enabled": false}},
        "More": {"include": "Assets/row.object", "Book": [{"pages": 4}]}}})");
    auto book = [&](const char* path, size_t index = 0) {
        // The cast is unchecked, so the index must be that of a Book. In More, index 0 is the
        // included Book, 1 the Cover and 2 the added Book.
        return static_cast<Book*>(tree->find(path)->components().at(index));
    };
    EXPECT_EQ(book("Row")->pages, 2);
    // Setting pages from outside does not reopen the reference, although a fitting child called
    // next is there.
    EXPECT_FALSE(book("Row")->next);
    EXPECT_FALSE(tree->find("Row")->get<Cover>()->picture);
    // The included Open left its reference open, so the child added by the outer text wins over
    // the nearer template's own next.
    EXPECT_EQ(book("Row/Open")->next.get(), book("Row/Open/next")) << "what the text adds";
    EXPECT_EQ(book("More", 2)->next.get(), book("More/next")) << "in what the text adds";
}

TEST_F(TemplateTest, WhatAnIncludedTemplateLacksIsTakenFromTheIncludingOnes)
{
    // The bare template has no object that fits, with or without the null; the one that includes
    // it adds the child. The reference must reach that child through two levels of includes.
    for (std::string bare : {R"({"Book": {}})", R"({"Book": {"next": null}})"}) {
        auto archive = AssetArchive::openBytes(writeArchive(
            {{"Assets/bare.object", bytes(bare)},
             {"Assets/full.object",
              bytes(R"({"include": "Assets/bare.object", "children": {"next": {"Book": {}}}})")}}));
        auto tree = read(R"({"include": "Assets/full.object", "Book": {"pages": 2}})");
        EXPECT_EQ(tree->get<Book>()->next.get(), tree->find("next")->get<Book>()) << bare;
    }
}

TEST_F(TemplateTest, ReportsWithItsLineWhatNobodyUnderstands)
{
    std::vector<ContentProblem> problems;
    auto root = readTemplate(R"({
        "Book": {"pages": "many", "pagse": 3, "content": {"title": "x"},
                 "next": "Nobody", "row": "Assets/none.object"},
        "Shelf": {},
        "colour": 1, "Button": {"onClick": {"authored": [{"target": "", "method": "clik"}]}},
        "children": {"A": {"include": "Assets/none.object"}, "B": 5}
    })",
                             "x", problems);
    std::string text;
    for (auto& [line, what] : problems)
        text += std::to_string(line) + " " + what + "\n";
    EXPECT_EQ(text, "2 \"many\" does not fit int\n"
                    "2 Book has no field \"pagse\"\n"
                    "2 an object in braces does not fit std.vector<Page>\n"
                    "3 \"Assets/none.object\" does not fit Ref<Template>\n"
                    "4 there is no component Shelf\n"
                    "5 an object has no setting \"colour\"\n"
                    "6 there is no template Assets/none.object\n"
                    "6 B must be an object in braces\n"
                    "3 \"Nobody\" does not fit Ref<Book>\n"
                    "5 x has no method \"clik\"\n");
    // Text that is not JSON at all, or is nested far too deeply, gives no tree: it ends in an
    // exception and not in a list of problems.
    EXPECT_THROW(readTemplate("{\n\n\"a\": }", "x", problems), BadContent);
    EXPECT_THROW(readTemplate(std::string(5000, '['), "x", problems), BadContent);
}

/// Its references wait for their objects, in memory that a second reading would free.
TEST_F(TemplateTest, AListOfReferencesStandsOnceForEachObject)
{
    std::pair<const char*, const char*> cases[] = {
        {R"("Book": {"content": [{}, {}, {"root": "A"}], "pages": 2})",
         "std.vector<Page> stands here twice"},
        {R"("Book": {"content": null, "pages": 2})", "std.vector<Page> stands here twice"},
        {R"("Book": {"pages": 2}, "Button": {"onClick": null})", "UiEvent<> stands here twice"},
        {R"("Book": {"pages": 2, "next": null}, "Button": {"onClick": {"authoredOn": false}})", ""},
    };
    // The key A/B meets an object that the nested children have already described. Giving a list
    // with references again is refused, even as null, and the first list stays. A single reference
    // or another field of the event may still be changed, as the last case shows, and pages is set
    // to 2 each time.
    for (auto& [again, expected] : cases) {
        std::vector<ContentProblem> problems;
        auto tree = readTemplate(R"({"children": {
            "A": {"children": {"B": {
                "Book": {"content": [{"root": "B"}], "next": "B"},
                "Button": {"onClick": {"authored": [{"target": "B", "method": "click"}]}}}}},
            "A/B": {)" + std::string(again) +
                                     "}}}",
                                 "x", problems);
        EXPECT_EQ(problems.empty() ? "" : problems[0].text, expected);
        auto& book = *tree->find("A/B")->get<Book>();
        EXPECT_EQ(book.content.at(0).root, &book.object()) << again;
        EXPECT_EQ(book.pages, 2) << again;
        EXPECT_EQ(tree->find("A/B")->get<Button>()->onClick.authored.at(0).target, &book) << again;
    }
}

TEST_F(TemplateTest, ATemplateThatIncludesItselfIsRefused)
{
    allowError("includes itself");
    allowError("there is no template");
    // Each of the two includes the other. The circle is cut with an error in the log, and the
    // outer template still loads.
    auto archive = AssetArchive::openBytes(writeArchive(
        {{"Assets/a.object", bytes(R"({"children": {"x": {"include": "Assets/b.object"}}})")},
         {"Assets/b.object", bytes(R"({"children": {"y": {"include": "Assets/a.object"}}})")}}));
    EXPECT_TRUE(archive->loadNow<Template>("Assets/a.object"));
}

/// Each holds the one before twice.
TEST_F(TemplateTest, ASmallFileCannotTakeAllMemory)
{
    expectError("the template has too many objects");
    allowError("there is no template");
    std::vector<std::pair<std::string, Bytes>> files;
    // File i includes file i - 1 twice, so the number of objects doubles with each step and the
    // last would hold more than 2^39 of them. File 0 asks for a file -1 that does not exist, hence
    // the second message.
    for (int i = 0; i < 40; ++i) {
        std::string before = filled("{\"include\": \"Assets/{0}.object\"}", i - 1);
        files.emplace_back(filled("Assets/{0}.object", i),
                           bytes("{\"children\": {\"a\": " + before + ", \"b\": " + before + "}}"));
    }
    auto archive = AssetArchive::openBytes(writeArchive(files));
    archive->loadNow<Template>("Assets/39.object");
}

TEST_F(TemplateTest, ArchivesLoadInTheBackgroundFromTheMiddleOfAFile)
{
    Bytes archive = writeArchive({{"Assets/a.object", bytes(R"({"Book": {"pages": 2}})")},
                                  {"Assets/a.shader", bytes("{}")}});
    // The archive lies between 100 bytes in front and 50 behind, so it must be read from the given
    // offset and must not rely on where the file ends.
    Bytes file(100, 7);
    file.insert(file.end(), archive.begin(), archive.end());
    file.resize(file.size() + 50);
    std::string path = engine.folder.string() + "/pack";
    files::write(path, ByteView(file));

    auto opening = AssetArchive::open(path, 100);
    // Nothing has been read yet when open returns; the frames that until passes bring the result.
    EXPECT_FALSE(opening->isDone());
    ASSERT_TRUE(engine.until([&] { return opening->isDone(); }));
    auto opened = opening->archive();
    ASSERT_TRUE(opened);
    auto load = opened->load("Assets/a.shader", typeOf<Shader>());
    EXPECT_FALSE(load->isDone());
    ASSERT_TRUE(engine.until([&] { return load->isDone(); }));
    // Loading at once returns the very asset that the background load made, not a second one.
    EXPECT_EQ(load->asset(), opened->loadNow<Shader>("Assets/a.shader"));
    load = opened->load("Assets/a.object", typeOf<Template>()); // is for the main thread
    EXPECT_TRUE(load->isDone());
    EXPECT_EQ(load->asset(), opened->loadNow<Template>("Assets/a.object"));
    // A path that is not in the archive still finishes, with a null asset, so nobody waits for
    // ever.
    auto missing = opened->load("Assets/b.object", typeOf<Template>());
    ASSERT_TRUE(engine.until([&] { return missing->isDone(); }));
    EXPECT_EQ(missing->asset(), nullptr);
}

TEST_F(TemplateTest, DamagedArchivesAreRefused)
{
    Bytes good = writeArchive({{"Assets/a.object", bytes(R"({"Book": {"pages": 2}})")}});
    // Cuts the archive at each length short of the whole, from zero on. Opening must throw for
    // each of them.
    for (size_t size = 0; size < good.size(); ++size)
        EXPECT_ANY_THROW(AssetArchive::openBytes(Bytes(good.begin(), good.begin() + size)));
    allowError("can't be loaded");
    allowError("Assets/a.object");
    // Changes one byte at a time. Some damage may go unnoticed or give a null asset, so both a
    // return and a standard exception are accepted.
    for (size_t at = 0; at < good.size(); ++at) {
        Bytes bad = good;
        bad[at] ^= 0x15;
        try {
            AssetArchive::openBytes(bad)->loadNow<Template>("Assets/a.object");
        } catch (const std::exception&) {
        }
    }
}

TEST_F(TemplateTest, AScenePutsItsObjectsInPlaceOfTheOldOnes)
{
    auto archive =
        AssetArchive::openBytes(writeArchive({{"Assets/main.scene", bytes(R"({"children": {
            "Camera": {}, "Book": {"Book": {"next": "Other"}}, "Other": {"Book": {}}}})")}}));
    // Survives the change of scene because of keep, while the object made after it has no such
    // mark.
    auto& kept = SceneObject::create("kept");
    kept.keep();
    Ref<SceneObject> old = &SceneObject::create("old");
    auto load = loadScene("main");
    // Loading has just begun, and the old objects stay until the new ones take their place.
    EXPECT_TRUE(old);
    ASSERT_TRUE(engine.until([&] { return load->isDone(); }));
    EXPECT_FALSE(old);
    EXPECT_TRUE(Scene::current().find("kept"));
    auto book = Scene::current().findAny<Book>();
    ASSERT_TRUE(book);
    EXPECT_EQ(book->next.get(), Scene::current().find("Other")->get<Book>());
    unloadScene("main");
    // The objects of the scene are gone, and the kept one is the single root left.
    EXPECT_EQ(Scene::current().roots().size(), 1u);
}
