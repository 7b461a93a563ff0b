#pragma once
#include "app/markers/badge_manager.h"
#include "engine/draw/renderer.h"
#include "modules/gift/box_module.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// A box in the shop, with its price or the word that it is free.
class TreasureBoxItem : public Component {
public:
    void SetData(Ptr<const Config::BoxLevelConfigLO> box);
    void UpdateTime();
    void onCreated() override;

    Ref<Text> boxNameTxt, boxDesc, freeTimeTxt, buyTxt;
    Ref<Image> boxIcon;
    Ref<Button> buyBtn;
    Ref<CommonCost> cost;
    Ref<BadgeComponent> badge;
    Ptr<const Config::BoxLevelConfigLO> Data;

private:
    void Buy();
    int64_t TicksUntilFree() const;

    REFLECT_DERIVED(TreasureBoxItem, Component, boxNameTxt, boxDesc, freeTimeTxt, buyTxt, boxIcon,
                    buyBtn, cost, badge, Data, SetData, UpdateTime)
};

/// The two boxes of the shop.
class Treasure : public Component {
public:
    void OnInit();
    void OnShow();

    Ref<TreasureBoxItem> normalTreasureBox, advanceTreasureBox;

private:
    RoutineId countDown = 0;

    REFLECT_DERIVED(Treasure, Component, normalTreasureBox, advanceTreasureBox, OnInit, OnShow)
};

/// Opens a box before the player's eyes and offers the next one. It is shown with a TreasureReward.
class TreasureRewardPanel : public UIPanelBase {
public:
    Ref<CommonIcon> itemIcon;
    Ref<Text> itemName, itemDesc, originCost;
    Ref<Button> buyBtn;
    Ref<CommonCost> nowCost;
    Ref<Animator> itemAni;
    Ref<SceneObject> effect;
    // The closed and the opened box, with their looks from box 1 on, as meshes...
    Ref<Renderer> xzMesh, xzdakaiMesh;
    std::vector<Ref<Material>> xzs, xzsdakai;
    // ...or as pictures:
    Ref<Image> closedImg, openedImg;
    std::vector<Ref<Sprite>> closedBoxes, openedBoxes;
    TreasureReward Data;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void PlayOpening();
    void ShowReward();
    void ShowPrice();

    REFLECT_DERIVED(TreasureRewardPanel, UIPanelBase, itemIcon, itemName, itemDesc, originCost,
                    buyBtn, nowCost, itemAni, effect, xzMesh, xzdakaiMesh, xzs, xzsdakai, closedImg,
                    openedImg, closedBoxes, openedBoxes, Data)
};

} // namespace TQ::UI
