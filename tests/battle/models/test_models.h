/*
 * Builds a pack of tiny assets in memory and hands out models made from it, so that the tests need
 * no real art. The constructor registers the types, adds the bundle and opens it; after that, body
 * describes a model and load runs frames until it stands. Many tests count on the exact numbers in
 * these assets, such as clip times, box sizes and the pixels of the picture, so a change here
 * moves their expected values.
 */
#pragma once
#include "battle/models/model_element.h"
#include "battle/types.h"
#include "engine/types.h"
#include "game/test_content.h"
#include "ui/types.h"

#include <gtest/gtest.h>

/// Packs with a small body, a weapon for its hand and their animations.
struct TestModels : TestContent {
    TestModels()
    {
        // A static is set up once however many tests make a TestModels, so the types are
        // registered a single time per run. It has to come before the objects are loaded, since
        // their text names components such as TQ.RACs.
        static const bool known =
            (registerEngineTypes(), registerUiTypes(), registerBattleTypes(), true);
        EXPECT_TRUE(known);
        auto text = [](std::string_view content) { return bytes(content); };
        // A bare key and value without outer braces, so that it can be joined into the children of
        // several objects.
        std::string skin = R"("Skin": {"SkinnedMeshRenderer": {
            "shape": "Assets/Art/box.mesh", "shared": ["Assets/Art/skin.material"]}})";
        std::string choice = R"("TQ.RACs": {"racs": ["Assets/Art/racs_Nu.controller",
            "Assets/Art/racs_ShuangQiang.controller", "Assets/Art/racs_Dao.controller"]})";
        std::string plain = R"("Animator": {"controller": "Assets/Art/plain.controller"})";
        // Three controllers use this same text. Only their names differ, which is how a test sees
        // which one was chosen.
        std::string controller =
            R"({"parameters": [{"name": "StateID"}, {"name": "Die", "kind": "Bool"}],
            "states": [{"name": "hit", "clip": "Assets/Art/hit.anim"}]})";
        // The hit clip lasts 0.2 and fires at 0.1 and at its very end. Body has an Animator, a box
        // 2 high and the bones Hip, Hand and Foot, while Bare has only a skin and so shows what a
        // model does without them.
        addBundle(
            "models",
            {
                {"Assets/Art/box.mesh",
                 text(R"({"positions": [0,0,0, 0,2,0, 3,0,0], "triangles": [0,1,2]})")},
                {"Assets/Art/skin.material", text(R"({"shader": "Character"})")},
                {"Assets/Art/hit.anim", text(R"({"length": 0.2, "events": [
                {"time": 0.1, "operation": "NewEvent", "stringParameter": "middle"},
                {"time": 0.2, "operation": "NewEvent", "stringParameter": "-1"}]})")},
                {"Assets/Art/plain.controller", text(controller)},
                {"Assets/Art/racs_Nu.controller", text(controller)},
                {"Assets/Art/racs_ShuangQiang.controller", text(controller)},
                {"Assets/Art/cut.anim", text(R"({"length": 3})")},
                {"Assets/Art/racs_Dao.controller",
                 text(R"({"states": [{"name": "cut", "clip": "Assets/Art/cut.anim"}]})")},
                {"Assets/Tovu/Veiled.object", text("{\"children\": {" + skin + R"(,
                    "Veil": {"active": false, "SkinnedMeshRenderer": {
                        "shape": "Assets/Art/box.mesh", "shared": ["Assets/Art/skin.material"]}}}})")},
                {"Assets/Tovu/Body.object", text("{" + plain + "," + choice + R"(,
                "BoxCollider": {"center": [0, 1, 0], "size": [1, 2, 1]},
                "children": {"Hip": {"children": {"Hand": {}, "Foot": {}}}, )" +
                                                 skin + "}}")},
                {"Assets/Art/flash.material",
                 text(R"({"shader": "CharacterFlash", "values": {"_AllPower": [2]}})")},
                {"Assets/Tovu/HittedMatEffect.object", text(R"({"TQ.HittedMatEffect": {
                 "mLife": 0.25, "hittedMatEffect": "Assets/Art/flash.material"}})")},
                {"Assets/Art/flat.png", picture(256, 128)},
                {"Assets/Tovu/Flat.object",
                 text(R"({"TQ.ImageModel": {"texture": "Assets/Art/flat.png"},
                 "MeshRenderer": {}, "BoxCollider": {}})")},
                {"Assets/Tovu/Title.object", text(R"({"rect": {}, "TQ.PlayerTitle": {}})")},
                {"Assets/Tovu/NoTitle.object", text(R"({"rect": {}})")},
                {"Assets/Tovu/Bare.object", text("{\"children\": {" + skin + "}}")},
                {"Assets/Tovu/Weapon_ShouQiang.object", text("{\"children\": {" + skin + "}}")},
            });
        open();
    }

    // Callers change the returned data before loading it, for example to name another body or a
    // scale.
    TQ::ModelData body(std::vector<TQ::ModelPart> parts = {}) const
    {
        TQ::ModelData data;
        data.bodyName = "Body";
        data.modelParts = std::move(parts);
        return data;
    }
    /// As the client shows it.
    std::unique_ptr<TQ::ModelBase> load(TQ::ModelData data)
    {
        // On the heap, because the model must keep its address while it loads and when it is
        // handed to the caller.
        auto model = std::make_unique<TQ::ModelBase>();
        model->Init(std::move(data), {});
        // EXPECT rather than ASSERT, which cannot be used in a function that returns a value.
        // After a failure the caller still gets the model, though it may be unfinished.
        EXPECT_TRUE(until([&] { return model->isInitEnd(); }));
        return model;
    }
};
