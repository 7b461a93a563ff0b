/*
 * Makes the UI classes and their members known to scripts by name. registerUiTypes registers the
 * types, then adds members one by one: properties built from getters and setters, wrappers with a
 * fixed signature, second names and constants or fields. The helpers above it supply the larger
 * groups: event chains that accept script functions, lists whose items are any values, and
 * aliases. The wrappers for event chains do more than pass a call on: they convert arguments and
 * answers and arrange for handlers to end with the scripts.
 */
#include "ui/types.h"

#include "app/app.h"
#include "app/hot/script_listeners.h"
#include "engine/scene/scene.h"
#include "engine/script_members.h"
#include "ui/dialogs/dialog_controls.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/dialogs/on_click_hide_dialog.h"
#include "ui/feedback/marquee_list.h"
#include "ui/feedback/notify_item.h"
#include "ui/feedback/notify_list.h"
#include "ui/input/acceleration.h"
#include "ui/input/active_state_event.h"
#include "ui/input/button_delay.h"
#include "ui/input/button_method.h"
#include "ui/input/button_press_effect.h"
#include "ui/input/click_areas.h"
#include "ui/input/drag_filter.h"
#include "ui/input/event_handler.h"
#include "ui/input/guide_binder.h"
#include "ui/input/hit_testers.h"
#include "ui/input/input_module.h"
#include "ui/input/joystick.h"
#include "ui/input/long_press.h"
#include "ui/input/open_help_panel.h"
#include "ui/input/scrollers.h"
#include "ui/input/select_input_event.h"
#include "ui/panels/hot_table_panel.h"
#include "ui/panels/loading_panels.h"
#include "ui/panels/panel_depth.h"
#include "ui/panels/panel_header.h"
#include "ui/panels/reddot.h"
#include "ui/panels/sub_panel.h"
#include "ui/panels/table_panel.h"
#include "ui/panels/u_blur.h"
#include "ui/panels/ui_blur_control.h"
#include "ui/panels/ui_blur_excep_root.h"
#include "ui/panels/ui_system.h"
#include "ui/richtext/color_const.h"
#include "ui/richtext/draw_effects.h"
#include "ui/richtext/draw_object.h"
#include "ui/richtext/moving_draws.h"
#include "ui/richtext/nodes.h"
#include "ui/richtext/symbol_text.h"
#include "ui/richtext/symbol_text_event.h"
#include "ui/richtext/symbol_text_init.h"
#include "ui/richtext/tag_attributes.h"
#include "ui/richtext/text_parser.h"
#include "ui/richtext/tweener.h"
#include "ui/state/element_agent.h"
#include "ui/state/multi_lang.h"
#include "ui/state/state_tab_page.h"
#include "ui/widgets/android_resolution.h"
#include "ui/widgets/anim_sprites.h"
#include "ui/widgets/button_scale.h"
#include "ui/widgets/circle_layout.h"
#include "ui/widgets/effect_order.h"
#include "ui/widgets/empty_graphic.h"
#include "ui/widgets/gradient.h"
#include "ui/widgets/grey_object.h"
#include "ui/widgets/i_phone_x.h"
#include "ui/widgets/image_diagram.h"
#include "ui/widgets/item_combobox.h"
#include "ui/widgets/item_list_view_variable_height.h"
#include "ui/widgets/lh_screen.h"
#include "ui/widgets/marks.h"
#include "ui/widgets/match_position.h"
#include "ui/widgets/object_pools.h"
#include "ui/widgets/play_scale_anim.h"
#include "ui/widgets/prize_wheel.h"
#include "ui/widgets/screen_adapters.h"
#include "ui/widgets/screen_event.h"
#include "ui/widgets/scroll_bar_bind_obj.h"
#include "ui/widgets/target_followers.h"
#include "ui/widgets/text_tools.h"
#include "ui/widgets/text_update.h"
#include "ui/widgets/tq_tree_view.h"
#include "ui/widgets/tweens.h"
#include "ui/widgets/ui_tweener.h"

namespace {

using Chain = TQ::UI::EventHandler::Handler;
using Function = std::shared_ptr<ScriptFunction>;

// A script function should not stay in a chain after its scripts have ended, so the removal by id
// is left with qel::endWithScripts. The id is passed through for the caller to return to the
// script. The chain is held by reference, so it has to live until the removal has run.
int32_t endingWithScripts(Chain& chain, int32_t id)
{
    qel::endWithScripts([] { return false; }, [&chain, id] { chain.Remove(id); });
    return id;
}

/// Of a pointer; the event itself ends too soon for scripts.
Any placeOf(Ptr<EventData> event)
{
    // Only pointer events have a place; for others the script gets an empty value. The position is
    // taken now, while the event still exists, and nothing else of the event is handed on.
    auto pointer = cast<PointerEvent>(event);
    return pointer ? Any(pointer->position) : Any();
}

/// Interceptors stay until they answer false. One that writes `data.isOutValue = false` keeps the
/// event from its receiver.
void addChains()
{
    // The leading + turns a lambda without captures into a plain function pointer, whose signature
    // spells out the object, the arguments and the result. The same goes for the other entries of
    // this form: the first parameter is what the script calls the member on, and the lambda can't
    // capture anything.
    members::add(
        "Add", +[](Chain& chain, const Function& function, int32_t priority) {
            // Comes before the wrapper is built, so nothing has entered the chain if the check
            // fails.
            qel::needFunction(function);
            // The wrapper copies the shared_ptr, so the script function lives at least as long as
            // the chain holds the wrapper.
            Chain::Filter filter = [function](Chain::Data& data) {
                // The script gets a Data of its own with the event left null, and the place as a
                // second argument. What it writes there reaches the real data only through the
                // copy of isOutValue below.
                Any own[] = {Chain::Data{data.go, nullptr}, placeOf(data.eventData)};
                // Compared with false itself instead of tested for truth, so an interceptor has to
                // say false to leave the chain; other answers keep it there.
                bool stays = function->call(own) != Any(false);
                // Carries the script's verdict back. This is done whatever the function answered,
                // so an interceptor can keep an event from its receiver and leave the chain in the
                // same call: the two decisions are separate.
                data.isOutValue = own[0].get<Chain::Data>()->isOutValue;
                return stays;
            };
            // The priority goes to the chain unchanged, and the script receives the id that Add
            // gave out.
            return endingWithScripts(chain, chain.Add(filter, priority));
        });
    members::add(
        "AddEnd", +[](Chain& chain, const Function& function, int32_t priority) {
            qel::needFunction(function);
            Chain::Observer observer = [function](auto go, auto eventData) {
                // An observer gets the object and the place but no Data, so it has no isOutValue
                // to write and can't keep the event from its receiver.
                Any own[] = {Ref(go), placeOf(eventData)};
                // The rule for leaving is that of the interceptors: the answer has to be false.
                return function->call(own) != Any(false);
            };
            return endingWithScripts(chain, chain.AddEnd(observer, priority));
        });
}

/// Items of a script are any values.
void addLists()
{
    using TQ::UI::HotNodeData, TQ::UI::ItemListViewVariableHeight, TQ::UI::ItemTileView;
    // AnyList fixes the item type, so a script can mix numbers, strings and objects in one list.
    members::add(
        "SetDatas", +[](ItemTileView& list, const AnyList& all) { list.SetDatas(all); });
    members::add(
        "AddDatas", +[](ItemTileView& list, const AnyList& all) { list.AddDatas(all); });
    // GetData is a template and a script can't name the argument, so it is fixed here to Any, the
    // type under which SetDatas and AddDatas take the items.
    members::add(
        "GetData", +[](ItemTileView& list, int32_t i) { return list.GetData<Any>(i); });
    members::add(
        "AddData", +[](ItemListViewVariableHeight& list, const Any& item) { list.AddData(item); });
    members::add(
        "SetDatas",
        +[](ItemListViewVariableHeight& list, const AnyList& all) { list.SetDatas(all); });
    // Has the same script name as in the tile view, though this list answers through dataAt, so a
    // script reads an item in the same way from either.
    members::add(
        "GetData", +[](ItemListViewVariableHeight& list, int32_t i) { return list.dataAt(i); });
    // A static member, as there is no object yet to call it on: it makes the node from any value.
    // With make_shared the node lives as long as somebody still holds it, be it the script or a
    // list.
    members::addStatic(
        "TQ.UI.HotNodeData", "_c",
        +[](const Any& value) { return std::make_shared<HotNodeData>(value); });
}

// The item that a row stands for now, or an empty value if there is none. The row may have no
// list, its index may be negative, or the index may lie past the end, say 3 in a list with the
// items 0 to 2. The check for the list has to come first, as the last one uses it.
Any itemOf(ListRow& row)
{
    auto list = row.list();
    bool isBound = list && row.index() >= 0 && row.index() < list->items().size();
    return isBound ? list->items()[row.index()] : Any();
}

/// Other names of what is there.
void addSecondNames()
{
    using TQ::UI::UIPanelBase;
    // A named function becomes a pointer by itself and needs no + in front. It is worked out on
    // each access, so the script sees the item at the row's present index.
    members::add("Data", itemOf);
    // Gives the address of the object, so the script works on the object itself and not on a copy.
    members::add(
        "cachedObject", +[](Component& component) { return &component.object(); });
    members::add(
        "cachedTransform", +[](Component& component) { return component.object().rect(); });
    // By address too: what the script does to the owner happens to the node's real owner.
    members::add(
        "owner", +[](QEL::NodeBase& node) { return &node.owner; });
    // PanelName reads and setPanelName writes the same field. They are two functions here and not
    // one property, so a script changes the name by a call.
    members::add(
        "PanelName", +[](UIPanelBase& panel) { return panel.panelName; });
    members::add(
        "setPanelName",
        +[](UIPanelBase& panel, const std::string& name) { panel.panelName = name; });
    // Fixes Get to the form that takes the page's name, so a script hands over a string.
    members::add(
        "Get", +[](TQ::UI::TablePanel& panel, const std::string& page) { return panel.Get(page); });
    members::add(
        "canvas", +[](UIPanelBase& panel) { return panel.canvas.get(); });
    // Root, root and rectRoot all lead to the object that the component sits on, the last one to
    // its rect. Headers and dialogs spell the name differently, and a script has to use the
    // spelling of the class at hand.
    members::add(
        "Root", +[](TQ::UI::UIPanelHeader& header) { return &header.object(); });
    members::add(
        "root", +[](TQ::UI::DialogBase& dialog) { return &dialog.object(); });
    members::add(
        "rectRoot", +[](TQ::UI::DialogBase& dialog) { return dialog.object().rect(); });
    // Reading calls isModle and assigning calls setModle, so an assignment in a script runs the
    // setter.
    members::addProperty<TQ::UI::DialogPanel, bool>("isModle", &TQ::UI::DialogPanel::isModle,
                                                    &TQ::UI::DialogPanel::setModle);
}

} // namespace

// A new UI class needs a line in one of the type lists and its header among the includes.
// Overloaded pairs of getter and setter need an entry of their own further down, with the class
// and the type of the value spelled out.
void registerUiTypes()
{
    // One a line: that merges well.
    // clang-format off
    registerTypes({
        // Panels
        &typeOf<TQ::UI::HeaderPart>(),
        &typeOf<TQ::UI::HotPageData>(),
        &typeOf<TQ::UI::HotTablePage>(),
        &typeOf<TQ::UI::HotTablePanel>(),
        &typeOf<TQ::UI::PageData>(),
        &typeOf<TQ::UI::PanelDepthMono>(),
        &typeOf<TQ::UI::SceneLoadPanel>(),
        &typeOf<TQ::UI::Reddot>(),
        &typeOf<TQ::UI::TablePage>(),
        &typeOf<TQ::UI::TablePanel>(),
        &typeOf<TQ::UI::UIBlurControl>(),
        &typeOf<TQ::UI::UIBlurExcepRoot>(),
        &typeOf<TQ::UI::UIBlurRoot>(),
        &typeOf<TQ::UI::UIHotPanel>(),
        &typeOf<TQ::UI::UIPanelBase>(),
        &typeOf<TQ::UI::UIPanelHeader>(),
        &typeOf<TQ::UI::UISystem>(),
        &typeOf<TQ::UI::WaitNextPanel>(),
        &typeOf<TQ::UI::uBlur>(),
        // States
        &typeOf<MultiLang>(),
        &typeOf<TQ::UI::StateButton>(),
        &typeOf<TQ::UI::State::StatePageBase>(),
        &typeOf<TQ::UI::StateRoot>(),
        &typeOf<TQ::UI::State::StateTabPage>(),
        &typeOf<TQ::UI::State::StateTabPageGroup>(),
        &typeOf<TQ::UI::StateToggle>(),
        // Dialogs and notices
        &typeOf<TQ::UI::Dialog::BtnData>(),
        &typeOf<TQ::UI::Dialog::DButton>(),
        &typeOf<TQ::UI::Dialog::DCost>(),
        &typeOf<TQ::UI::Dialog::DInputField>(),
        &typeOf<TQ::UI::Dialog::DShowHide>(),
        &typeOf<TQ::UI::Dialog::DText>(),
        &typeOf<TQ::UI::DialogPanel>(),
        &typeOf<TQ::UI::GeneralDialog>(),
        &typeOf<TQ::UI::MarqueeList>(),
        &typeOf<TQ::UI::NotifyItem>(),
        &typeOf<TQ::UI::NotifyList>(),
        &typeOf<TQ::UI::OnClickHideDialog>(),
        // Input
        &typeOf<TQ::UI::Acceleration>(),
        &typeOf<TQ::UI::ActiveStateEvent>(),
        &typeOf<TQ::UI::ButtonDelay>(),
        &typeOf<TQ::UI::ButtonPressEffect>(),
        &typeOf<::UI::ColliderHitTester>(),
        &typeOf<TQ::UI::DowningUpdate>(),
        &typeOf<TQ::UI::DragFilter>(),
        &typeOf<EmptyGraphic>(),
        &typeOf<::UI::EventMask>(),
        &typeOf<TQ::UI::GraphicHitTester>(),
        &typeOf<TQ::UI::GuideBinder>(),
        &typeOf<TQ::UI::InputModule>(),
        &typeOf<TQ::UI::Joystick>(),
        &typeOf<TQ::UI::LongPressEvent>(),
        &typeOf<TQ::UI::OnClickHidePanel>(),
        &typeOf<TQ::UI::OpenHelpPanel>(),
        &typeOf<TQ::UI::OpenPanel>(),
        &typeOf<ScrollOnBeginEndDrag>(),
        &typeOf<TQ::UI::SelectInputEvent>(),
        &typeOf<VHScroller>(),
        // Lists, pools and helpers
        &typeOf<ItemCombobox>(),
        &typeOf<Movra::UI::CircleLayout>(),
        &typeOf<Movra::UI::MatchPosition>(),
        &typeOf<TQ::UI::ItemComponentBase>(),
        &typeOf<TQ::UI::ItemHeightComponentBase>(),
        &typeOf<TQ::UI::ItemListViewVariableHeight>(),
        &typeOf<TQ::UI::ItemTileView>(),
        &typeOf<TQ::UI::SubPanel>(),
        &typeOf<TQ::UI::SubPanelListAdapter>(),
        &typeOf<TQ::UI::TQTreeView>(),
        &typeOf<TQ::UI::TQTreeViewItemBase>(),
        &typeOf<TQ::UI::TargetAnchorPosition>(),
        &typeOf<TQ::UI::TargetRectSize>(),
        &typeOf<TQ::UI::TargetSizeFitter>(),
        // Rich text
        &typeOf<QEL::ColorConst>(),
        &typeOf<QEL::RenderObject>(),
        &typeOf<QEL::SymbolLabel>(),
        &typeOf<QEL::SymbolText>(),
        &typeOf<QEL::SymbolTextEvent>(),
        &typeOf<QEL::SymbolTextInit>(),
        // Effects, tweens and adapters
        &typeOf<AndroidResolution>(),
        &typeOf<ArmorIcon>(),
        &typeOf<AutoScaling>(),
        &typeOf<CameraInfo>(),
        &typeOf<Gradient>(),
        &typeOf<ParticleScale>(),
        &typeOf<PlayScaleAnim>(),
        &typeOf<RenderSortingOrder>(),
        &typeOf<UIFxRQGraphic>(),
        &typeOf<iPhoneX>(),
        &typeOf<iPhoneXLR>(),
        &typeOf<iPhoneXSR>(),
        &typeOf<uAnchor>(),
        &typeOf<TQ::PrizeWheel>(),
        &typeOf<TQ::RectInfo>(),
        &typeOf<TQ::UI::AnimSprites>(),
        &typeOf<TQ::UI::Cartoon>(),
        &typeOf<TQ::UI::GreyMaterial>(),
        &typeOf<TQ::UI::GreyObject>(),
        &typeOf<TQ::UI::ImageDiagram>(),
        &typeOf<TQ::UI::ScreenAdaptive>(),
        &typeOf<TQ::UI::ScreenEvent>(),
        &typeOf<TQ::UI::ScreenFull>(),
        &typeOf<TQ::UI::TextSpacing>(),
        &typeOf<TQ::UI::TextWrapTool>(),
        &typeOf<::UI::ButtonScale>(),
        &typeOf<::UI::Label>(),
        &typeOf<::UI::ScreenScaler>(),
        &typeOf<::UI::SizeScale>(),
        &typeOf<::UI::TweenAlpha>(),
        &typeOf<::UI::TweenAnchoredPosition>(),
        &typeOf<::UI::TweenColor>(),
        &typeOf<::UI::TweenFill>(),
        &typeOf<::UI::TweenHeight>(),
        &typeOf<::UI::TweenPosition>(),
        &typeOf<::UI::TweenRotation>(),
        &typeOf<::UI::TweenScale>(),
        &typeOf<::UI::TweenSizeScale>(),
        &typeOf<::UI::TweenVolume>(),
        &typeOf<::UI::TweenWidth>(),
        &typeOf<::UI::TweenWorldPosition>(),
    });
    // clang-format on
    // What scripts can't reach by the methods themselves: templates, and what may be left out.
    using TQ::UI::StateRoot, TQ::UI::StateToggleInfo, TQ::UI::UISystem;
    // The address of CurrentState alone is ambiguous, as it names a getter and a setter; the
    // template arguments tell the compiler which is meant in each place. With state 0 current,
    // assigning 1 goes on to SetState(1) and fires onStateChange, while assigning 0 does nothing.
    // A script that wants the same state set again calls SetState.
    members::addProperty<StateRoot, int32_t>("CurrentState", &StateRoot::CurrentState,
                                             &StateRoot::CurrentState);
    // Assigning does more than store the button: the listener on the former one ends and the new
    // one gets its own. Null only ends the former, and the same button again changes nothing.
    members::addProperty<StateRoot, Ptr<Button>>("uCurrentButton", &StateRoot::uCurrentButton,
                                                 &StateRoot::uCurrentButton);
    // Reads as the index of the first member at state 1, or -1. Assigning doesn't ask OnPreChange,
    // as that is for clicks. In a list of three with member 0 selected, assigning 2 sets 0 back,
    // brings 2 to state 1 and calls OnSelectChange, while assigning 5 leaves none selected and
    // calls nothing.
    members::addProperty<StateToggleInfo, int32_t>("Select", &StateToggleInfo::Select,
                                                   &StateToggleInfo::Select);
    // Works on the same choice as Select, by member instead of by index. Null or a root that isn't
    // in the list becomes the index -1, so assigning it deselects all.
    members::addProperty<StateToggleInfo, Ptr<StateRoot>>("SelectObj", &StateToggleInfo::SelectObj,
                                                          &StateToggleInfo::SelectObj);
    // Here and in the next entries one name again serves for reading and writing, and the type of
    // the value selects the overload.
    members::addProperty<QEL::CartoonDraw, bool>("isOpenAlpha", &QEL::CartoonDraw::isOpenAlpha,
                                                 &QEL::CartoonDraw::isOpenAlpha);
    members::addProperty<QEL::CartoonDraw, bool>("isOpenOffset", &QEL::CartoonDraw::isOpenOffset,
                                                 &QEL::CartoonDraw::isOpenOffset);
    // An entry belongs to the class in its template arguments, so OutlineDraw needs its own
    // although CartoonDraw has one of the same name.
    members::addProperty<QEL::OutlineDraw, bool>("isOpenAlpha", &QEL::OutlineDraw::isOpenAlpha,
                                                 &QEL::OutlineDraw::isOpenAlpha);
    members::addProperty<QEL::SymbolLabel, int32_t>("MaxElement", &QEL::SymbolLabel::MaxElement,
                                                    &QEL::SymbolLabel::MaxElement);
    // Reading gives a StateRoot, on which a script can go on to use the properties registered
    // above.
    members::addProperty<TQ::UI::TablePage, Ptr<StateRoot>>(
        "ToggleBtn", &TQ::UI::TablePage::ToggleBtn, &TQ::UI::TablePage::ToggleBtn);
    // The script passes all arguments for the panel as one value. The wrapper has no result, so
    // the script gets nothing back from the call.
    members::add(
        "ShowPanel",
        +[](UISystem& ui, const std::string& name, const Any& args) { ui.ShowPanel(name, args); });
    // Only the name is passed, so further parameters, if there are some, keep their defaults.
    members::add(
        "HidePanel", +[](UISystem& ui, const std::string& name) { ui.HidePanel(name); });
    addChains();
    addLists();
    addSecondNames();
    // clang-format off
    members::addMembers<
        &Gradient::target,
        &Movra::UI::CircleLayout::m_RectChildren,
        &Movra::UI::MatchPosition::InputPos,
        &Movra::UI::MatchPosition::Offset,
        &QEL::AlphaEffect::Release,
        &QEL::CartoonNode::cartoon,
        &QEL::DrawObject::DestroySelf,
        &QEL::DrawObject::key,
        &QEL::DrawObject::renderer,
        &QEL::DrawObject::texture,
        &QEL::DrawObject::type,
        &QEL::DrawObject::UpdateSelf,
        &QEL::EffectDrawObjec::GetOpen,
        &QEL::ExternalNode::node,
        &QEL::LineNode::height,
        &QEL::NodeBase::onMouseEnter,
        &QEL::NodeBase::onMouseLeave,
        &QEL::OffsetEffect::offset,
        &QEL::OffsetEffect::xMax,
        &QEL::OffsetEffect::xMin,
        &QEL::OffsetEffect::yMax,
        &QEL::OffsetEffect::yMin,
        &QEL::RectSpriteNode::rect,
        &QEL::RectSpriteNode::sprite,
        &QEL::RenderObject::renderer,
        &QEL::SpriteNode::height,
        &QEL::SpriteNode::sprite,
        &QEL::SpriteNode::width,
        &QEL::SymbolText::anchor,
        &QEL::SymbolText::lineAlignment,
        &QEL::SymbolText::minLineHeight,
        &QEL::TagAttributes::exists,
        &QEL::TagAttributes::getCount,
        &QEL::TagAttributes::Release,
        &QEL::TextNode::size,
        &QEL::TextParser::currentConfig,
        &QEL::TextParser::startConfig,
        &QEL::Tweener::BounceLogic,
        &QEL::Tweener::duration,
        &QEL::Tweener::method,
        &QEL::Tweener::OnUpdate,
        &QEL::Tweener::style,
        &QEL::Tweener::tweenFactor,
        &TextUpdate::GetCurrent,
        &TQ::UI::BlurUpdate::current,
        &TQ::UI::ButtonMethod::method,
        &TQ::UI::ButtonMethod::name,
        &TQ::UI::ButtonPressEffect::ScaleTarget,
        &TQ::UI::ButtonPressEffect::SetScaleTarget,
        &TQ::UI::Dialog::DButton::btnState,
        &TQ::UI::Dialog::DButton::btnText,
        &TQ::UI::Dialog::DInputField::output,
        &TQ::UI::Dialog::IDialogCtrl::oid,
        &TQ::UI::Dialog::IDialogCtrl::output,
        &TQ::UI::Dialog::IDialogCtrl::parent,
        &TQ::UI::Dialog::IDialogCtrl::Set,
        &TQ::UI::DialogBase::ctrls,
        &TQ::UI::DialogBase::isCounted,
        &TQ::UI::DialogBase::isForgotten,
        &TQ::UI::DialogBase::openOrCloseAnimator,
        &TQ::UI::DialogPanel::setModle,
        &TQ::UI::EventHandler::Handler::kind,
        &TQ::UI::GreyMaterial::parent,
        &TQ::UI::HotTablePanel::stateToggleInfo,
        &TQ::UI::ItemHeightComponentBase::Height,
        &TQ::UI::MarqueeList::notify,
        &TQ::UI::NotifyItem::extraHeight,
        &TQ::UI::NotifyItem::StartTime,
        &TQ::UI::NotifyList::Currents,
        &TQ::UI::NotifyList::m_HintTextQue,
        &TQ::UI::NotifyList::Pools,
        &TQ::UI::ObjectPools::CloneUsed,
        &TQ::UI::ObjectPools::OnCreate,
        &TQ::UI::ObjectPools::Pools,
        &TQ::UI::ObjectPools::template_,
        &TQ::UI::ObjectPools::useds,
        &TQ::UI::OnClickHideDialog::dialog,
        &TQ::UI::OnClickHideDialog::OnInit,
        &TQ::UI::PanelDepth::currentDepth,
        &TQ::UI::PanelDepth::DefaultDepth,
        &TQ::UI::PanelDepth::GetStartMaxDepth,
        &TQ::UI::PanelDepth::GetStartMinDepth,
        &TQ::UI::Reddot::GetReddotCount,
        &TQ::UI::SceneLoadPanel::startColor,
        &TQ::UI::ScrollBarBindObj::dis,
        &TQ::UI::ScrollBarBindObj::maxIndex,
        &TQ::UI::ScrollBarBindObj::midWidth,
        &TQ::UI::ScrollBarBindObj::onArriveIndex,
        &TQ::UI::ScrollBarBindObj::scallOffset,
        &TQ::UI::ScrollBarBindObj::scrollBar,
        &TQ::UI::ScrollBarBindObj::target,
        &TQ::UI::ScrollBarBindObj::temp,
        &TQ::UI::State::ElementAgent::isSmooth,
        &TQ::UI::SubPanelListItemViewsHolder::Data,
        &TQ::UI::TablePage::pageType,
        &TQ::UI::TablePanel::stateToggle,
        &TQ::UI::TQTreeViewItemBase::OnItemSelect,
        &TQ::UI::UIBlurRoot::startParent,
        &TQ::UI::UIPanelBase::OnOvertaken,
        &TQ::UI::UISystem::IsLoading,
        &UI::UITweener::RemoveOnFinished
    >();
    // clang-format on
    qel::addControl<ListChoice>();
    qel::addControl<Ref<TQ::UI::ActiveStateEvent>>();
    qel::addControl<Ref<QEL::NodeBase>>();
    // Read anew on each access, so a script gets the one that the app holds at that moment.
    members::add(
        "uiSystem", +[](TQ::App& app) { return app.uiSystem.get(); });
    // The return type is written out because one return gives a dialog and the other nullptr, from
    // which no common type can be deduced.
    members::add(
        "twoBtn", +[](TQ::App& app) -> Ptr<TQ::UI::DialogBase> {
            // app.twoBtn points to the `showing` member of a dialog and not to the dialog, so the
            // dialog is found by comparing addresses over all dialogs in the current scene. The
            // result is null if none of them matches, as when twoBtn itself is null. Each access
            // searches again, which costs more than reading a field.
            for (auto dialog : Scene::current().findAll<TQ::UI::DialogBase>())
                if (app.twoBtn == &dialog->showing)
                    return dialog;
            return nullptr;
        });
    // clang-format off
    for (auto name : {"QEL.Tweener.Method", "UI.UITweener.Method"})
        members::addName(name, typeOf<TweenMethod>());
    // Both names lead to the one type TweenStyle, just as the two Method names lead to
    // TweenMethod, so scripts written for either tweener find it.
    for (auto name : {"QEL.Tweener.Style", "UI.UITweener.Style"})
        members::addName(name, typeOf<TweenStyle>());
    // PlaySound is among them for its static PlaySoundAction, through which the sounds of states
    // can be sent elsewhere.
    registerTypes({ // parts of others
        &typeOf<QEL::AlphaOffsetDraw>(),
        &typeOf<QEL::HyperlinkNode>(),
        &typeOf<QEL::TypePosition>(),
        &typeOf<TQ::UI::EventHandler>(),
        &typeOf<TQ::UI::HotNodeData>(),
        &typeOf<TQ::UI::IItemHeightData>(),
        &typeOf<TQ::UI::State::PlaySound>(),
        &typeOf<TQ::UI::State::Type>(),
        &typeOf<TQ::UI::TablePage::State>(),
        &typeOf<UI::AnimationOrTween::Direction>(),
        &typeOf<UI::RealTime>(),
    });
    // clang-format on
}
