/*
 * Shows models as pictures: BeginRT gives a view, and a camera below the model's root draws it
 * into a texture. While it has views, a model stands on a layer of its own from 25 to 31, so that
 * the cameras can tell models apart. The last Release takes the cameras away and puts the model
 * back on the role layer, and Destroy frees the layer too.
 */
#include "battle/models/test_models.h"

#include "battle/models/rt_model.h"
#include "battle/scene/layer.h"
#include "engine/draw/camera.h"
#include "engine/ui/image.h"
#include "log_guard.h"

using namespace TQ;

TEST(IRTCamera, ViewsOfOneSizeShareTheirTexture)
{
    TestModels client;
    auto model = client.load(client.body());
    auto first = model->BeginRT(200, 300);
    auto second = model->BeginRT(200, 300);
    auto other = model->BeginRT(100, 100);
    EXPECT_EQ(first->texture, second->texture);
    EXPECT_NE(first->texture, other->texture);
    // Three views but two cameras, as equal sizes share one.
    EXPECT_EQ(model->RTCameraCount(), 3);
    EXPECT_EQ(model->root->getAll<Camera>().size(), 0u);
    EXPECT_EQ(model->root->allInChildren<Camera>().size(), 2u);
    int32_t layer = model->root->layer();
    EXPECT_GE(layer, 25);
    EXPECT_EQ(model->renderRoot()->child(0)->layer(), layer);

    // The body can face only one way, so the view with the highest priority turns it, at the next
    // frame.
    other->priority = 1;
    other->angle = 70;
    client.frames(1);
    EXPECT_NEAR(model->renderRoot()->localEulerAngles().y, 70, 0.01f);
    bool isEnded = false;
    model->OnEndRT = [&] { isEnded = true; };
    other->Release();
    second->Release();
    client.frames(1);
    EXPECT_EQ(model->RTCameraCount(), 1);
    EXPECT_FALSE(isEnded);
    first->Release();
    client.frames(1);
    EXPECT_TRUE(isEnded);
    EXPECT_EQ(model->root->layer(), Layer::role);
    EXPECT_EQ(model->root->allInChildren<Camera>().size(), 0u);
}

TEST(RTModel, AKeptModelIsSeenFromTheViewsOwnAngleTheNextTime)
{
    TestModels client;
    auto& picture = SceneObject::create("picture");
    picture.addRect().setSize({100, 100});
    auto& image = picture.add<RawImage>();
    image.setTexture(&RenderTexture::temporary(8, 8, 24, 1)); // its template's
    auto& view = picture.add<RTModel>();
    view.angle = 40;
    view.SetModel("Body");
    EXPECT_EQ(image.color().a, 0) << "until it has loaded";
    ASSERT_TRUE(client.until([&] { return bool(view.rtCamera); }));
    EXPECT_EQ(view.rtCamera->angle, 40);
    picture.setActive(false);
    EXPECT_FALSE(view.rtCamera);
    picture.setActive(true);
    // The model was kept, so the camera is there without a load, but at -20: the view's own angle
    // of 40 goes to a model on its first showing, as for Bare below.
    EXPECT_EQ(view.rtCamera->angle, -20);

    view.SetModel("Bare"); // loads while nobody looks
    picture.setActive(false);
    EXPECT_TRUE(client.until([] { return Tovu::AssetManager::LoadingCount() == 0; }));
    client.frames(3);
    picture.setActive(true);
    EXPECT_EQ(view.rtCamera->angle, 40);
}

TEST(IRTCamera, SevenModelsCanBeShownAtOnce)
{
    TestModels client;
    std::vector<std::unique_ptr<ModelBase>> models;
    std::set<int32_t> layers;
    for (int i = 0; i < 8; ++i)
        models.push_back(client.load(client.body()));
    for (int i = 0; i < 7; ++i) {
        ASSERT_TRUE(models[i]->BeginRT(10, 10));
        layers.insert(models[i]->root->layer());
    }
    // Seven layers for eight models, so the last one gets no view until Destroy gives a layer
    // back.
    EXPECT_EQ(layers, (std::set<int32_t>{25, 26, 27, 28, 29, 30, 31}));
    expectError("too many models");
    EXPECT_FALSE(models[7]->BeginRT(10, 10));
    models[2]->Destroy();
    EXPECT_TRUE(models[7]->BeginRT(10, 10));
}

TEST(IRTCamera, SeesTheWholeBodyWhateverItsScale)
{
    TestModels client;
    for (float scale : {0.01f, 0.3f, 1.0f, 4.0f, 100.0f}) {
        auto data = client.body();
        data.scale = scale;
        auto model = client.load(data);
        model->BeginRT(10, 10);
        Camera* camera = model->root->allInChildren<Camera>().at(0);
        float feet = camera->worldToScreen(model->root->position()).y;
        // The picture is 10 pixels high, and the feet must be within its lowest two at each scale.
        EXPECT_TRUE(feet > 0 && feet < 2) << scale << " " << feet;
        // Small bodies are still checked one unit to the front and back, large ones as far as
        // their scale.
        float depth = std::max(scale, 1.0f);
        for (float side : {-depth, depth}) {
            Vector3 point = model->root->position() + Vector3(0, 0, side);
            float away = camera->worldToScreen(point).z;
            EXPECT_TRUE(away > camera->nearPlane && away < camera->farPlane) << scale;
        }
    }
}

TEST(IRTCamera, TakesOnlyWhatIsGiven)
{
    TestModels client;
    auto model = client.load(client.body());
    auto view = model->BeginRT(10, 10);
    Camera* camera = model->root->allInChildren<Camera>().at(0);
    Vector3 usual = camera->transform().localPosition();
    EXPECT_EQ(usual, Vector3(0, view->orthographicSize / 2 - 0.1f, 3));
    view->setLocalPosition({7, 7, 7});
    // The -1000 reaches nothing. The camera goes to the usual x and z, not to the 7 set before,
    // and takes just the height of 0.5 and the size of 2.
    view->SetData(Config::RTCameraInfo{-1000, 0.5f, 2});
    client.frames(1);
    EXPECT_EQ(camera->transform().localPosition(), Vector3(0, 0.5f, 3));
    EXPECT_EQ(camera->orthographicSize, 2);
}
