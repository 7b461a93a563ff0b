/*
 * Lets the player pick three gems of one kind and has them merged. The state lies in the shared
 * rows, selectedGemId and selectedCount: a click changes them, and ShowPicks then works out which
 * rows are locked and which gem each slot shows. OnRefresh starts again with nothing chosen, while
 * KeepUp calls it and then repeats the former picks as clicks.
 */
#include "panels/equip/gem_synthesis_panel.h"

#include "modules/equip/equip_module.h"
#include "modules/item/item_module.h"
#include "modules/means.h"

namespace TQ::UI {

// gemIcons needs this many entries, or a later pick falls back to slot 0 and covers the gem there.
static constexpr int32_t PICKS = 3;

void GemItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<GemItem>();
    if (!data)
        return;
    // Set before UpdateBadge, so that the badge is worked out for this row's gem. A locked row
    // asks with 0.
    if (auto question = cast<GemSynthesisUIGem>(badge->Badge().get()))
        question->GemId = data->canBeSelect ? data->gem->code : 0;
    badge->UpdateBadge();
    itemIcon->SetData(data->gem);
    setShown(selected, data->selected);
    setShown(locked, !data->canBeSelect);
    onClick(button, [item] {
        auto row = item.as<GemItem>();
        row->onClick(*row);
    });
}

void GemSynthesisPanel::OnInit()
{
    HOTFIX(OnInit);
    gemList->Init();
    onClick(synthesisBtn, this, &GemSynthesisPanel::Synthesize);
}

void GemSynthesisPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    hidePanel("ItemTipsPanel"); // which may have led here with a gem that will be gone
    onMeansChange(Event, [self = Ref(this)] { self->KeepUp(); });
    setShown(effect, false);
    OnRefresh(args);
}

void GemSynthesisPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    selectedGemId = selectedCount = 0;
    allGems.clear();
    for (auto& gem : ItemModule::instance->GetAllGems(false)) {
        // The index is the place that the row is about to take in allGems. It holds until the next
        // refresh, which builds new rows with new callbacks.
        auto pick = [self = Ref(this), index = allGems.size()](auto&) { self->OnGemClick(index); };
        allGems.push_back(std::make_shared<GemItem>(GemItem{.gem = gem, .onClick = pick}));
    }
    gemList->SetDatas(allGems);
    ShowPicks();
}

/// What the player has chosen stays chosen, as far as it is there.
void GemSynthesisPanel::KeepUp()
{
    HOTFIX(KeepUp);
    // Copied first, because OnRefresh sets both to 0. If two gems of a kind were chosen and one
    // entry is left, the loop picks that one and ends with a count of 1.
    int32_t gem = selectedGemId, count = selectedCount;
    OnRefresh({});
    for (size_t row = 0; row < allGems.size() && selectedCount < count; ++row)
        if (allGems[row]->gem->code == gem)
            OnGemClick(row);
}

void GemSynthesisPanel::OnGemClick(size_t index)
{
    HOTFIX(OnGemClick, index);
    auto& row = *allGems.at(index);
    // ShowPicks leaves this true for a selected row, so a pick can be taken back even when all
    // three are made.
    if (!row.canBeSelect)
        return;
    row.selected = !row.selected;
    selectedCount += row.selected ? 1 : -1;
    // Back to 0 with the last pick, which opens the list to other kinds again.
    selectedGemId = selectedCount > 0 ? row.gem->code : 0;
    if (row.selected) {
        // A hidden icon means a free slot, so this must run before ShowPicks redraws them. If
        // slots 0 and 1 are taken and 0 is given up, the next pick goes to 0 while the other gem
        // stays in 1.
        auto free =
            std::ranges::find_if(gemIcons, [](auto& icon) { return !icon->object().activeSelf(); });
        row.index = free == gemIcons.end() ? 0 : int32_t(free - gemIcons.begin());
    }
    ShowPicks();
}

void GemSynthesisPanel::ShowPicks()
{
    HOTFIX(ShowPicks);
    for (auto& icon : gemIcons)
        setShown(icon, false);
    for (auto& row : allGems) {
        bool fits = selectedCount == 0 || row->gem->code == selectedGemId;
        // After the first pick the other kinds are locked; after the third, so is each row that is
        // not selected.
        row->canBeSelect = row->selected || (fits && selectedCount < PICKS);
        if (!row->selected)
            continue;
        auto& slot = gemIcons.at(size_t(row->index));
        setShown(slot, true);
        slot->SetData(row->gem);
    }
    gemList->updateItems();
}

void GemSynthesisPanel::Synthesize()
{
    HOTFIX(Synthesize);
    if (selectedCount != PICKS)
        return toast("请选择要合成的宝石");
    EquipModule::instance->SendSynthesisGem(selectedGemId, [self = Ref(this)] {
        if (!self)
            return;
        setShown(self->effect, false); // it starts when it is shown
        setShown(self->effect, true);
        // Starts over, since the chosen gems have been used up.
        self->OnRefresh({});
    });
}

} // namespace TQ::UI
