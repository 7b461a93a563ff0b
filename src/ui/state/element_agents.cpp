#include "app/app.h"
#include "engine/animation/animator.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "ui/state/element_agent.h"
#include "ui/state/state_root.h"
#include "ui/widgets/anim_sprites.h"
#include "ui/widgets/gradient.h"

namespace TQ::UI::State {

std::function<void(const std::string&)> PlaySound::PlaySoundAction = [](auto& name) {
    if (App::my)
        App::my->soundMgr.PlayOnceSound(name);
};

namespace {

/// Sets a T by `write(T&, const ElementStateData&)` and reads it by `read(T&, ElementStateData&)`.
template <class T, class W, class R>
ElementAgent plain(W write, R read, bool isSmooth = false)
{
    auto with = [](const Element& element, auto& use, auto& data) {
        T* target = element.GetTarget<T>();
        if (target)
            use(*target, data);
        return target != nullptr;
    };
    return {[=](auto& element, auto& data) { return with(element, read, data); },
            [=](auto& element, auto& data) { return with(element, write, data); }, isSmooth};
}

/// The same for values that can be approached.
template <class T, class W, class R>
ElementAgent smooth(W write, R read)
{
    return plain<T>(write, read, true);
}

Component* componentOf(const Element& element)
{
    auto* type = element.component.empty() ? &typeOf<Component>() : findType(element.component);
    return element.target && type ? element.target->get(*type) : nullptr;
}

ElementAgent behaviour()
{
    return {[](auto& element, auto& data) {
                auto* component = componentOf(element);
                if (component)
                    data.isEnable = component->isEnabled();
                return component != nullptr;
            },
            [](auto& element, auto& data) {
                auto* component = componentOf(element);
                if (component)
                    component->setEnabled(data.isEnable);
                return component != nullptr;
            },
            false};
}

ElementAgent soundByName()
{
    return {[](auto&, auto& data) {
                data.strValue.clear();
                return true;
            },
            [](auto&, auto& data) {
                if (PlaySound::PlaySoundAction)
                    PlaySound::PlaySoundAction(data.strValue);
                return true;
            },
            false};
}

void play(AudioSource& source, AudioClip* clip)
{
    source.clip = clip;
    if (clip)
        source.play();
    else
        source.stop();
}

const std::map<Type, ElementAgent>& agents()
{
    static const std::map<Type, ElementAgent> all = {
        {Type::Go,
         plain<SceneObject>([](auto& object, auto& data) { object.setActive(data.isEnable); },
                            [](auto& object, auto& data) { data.isEnable = object.activeSelf(); })},
        {Type::UImage, plain<Image>(
                           [](auto& image, auto& data) {
                               image.setSprite(data.sprite.get());
                               if (data.isEnable)
                                   image.setNativeSize();
                           },
                           [](auto& image, auto& data) { data.sprite = image.sprite(); })},
        {Type::UText, plain<Text>([](auto& text, auto& data) { text.setText(data.strValue); },
                                  [](auto& text, auto& data) { data.strValue = text.text(); })},
        {Type::UTextFont, plain<Text>([](auto& text, auto& data) { text.setFont(data.font.get()); },
                                      [](auto& text, auto& data) { data.font = text.font(); })},
        {Type::UAlpha, smooth<::Graphic>(
                           [](auto& graphic, auto& data) {
                               Color color = graphic.color();
                               color.a = data.vector3.x;
                               graphic.setColor(color);
                           },
                           [](auto& graphic, auto& data) { data.vector3.x = graphic.color().a; })},
        {Type::UWidth,
         smooth<RectTransform>([](auto& rect, auto& data) { rect.setWidth(data.vector3.x); },
                               [](auto& rect, auto& data) { data.vector3.x = rect.size().x; })},
        {Type::UHeight,
         smooth<RectTransform>([](auto& rect, auto& data) { rect.setHeight(data.vector3.x); },
                               [](auto& rect, auto& data) { data.vector3.x = rect.size().y; })},
        {Type::UColor,
         smooth<::Graphic>([](auto& graphic, auto& data) { graphic.setColor(data.color32); },
                           [](auto& graphic, auto& data) { data.color32 = graphic.color(); })},
        {Type::UMaterial,
         plain<::Graphic>(
             [](auto& graphic, auto& data) { graphic.setMaterial(data.material.get()); },
             [](auto& graphic, auto& data) { data.material = graphic.material(); })},
        {Type::UGradient, plain<Gradient>(
                              [](auto& gradient, auto& data) {
                                  gradient.gradientTop = data.topColor;
                                  gradient.gradientBottom = data.bottomColor;
                                  gradient.onFieldChanged({});
                              },
                              [](auto& gradient, auto& data) {
                                  data.topColor = gradient.gradientTop;
                                  data.bottomColor = gradient.gradientBottom;
                              })},
        {Type::GroupAlpha,
         smooth<CanvasGroup>([](auto& group, auto& data) { group.setAlpha(data.vector3.x); },
                             [](auto& group, auto& data) { data.vector3.x = group.alpha(); })},
        {Type::Behaviour, behaviour()},
        {Type::Graphic,
         plain<::Graphic>(
             [](auto& graphic, auto& data) { graphic.setHitTarget(data.isEnable); },
             [](auto& graphic, auto& data) { data.isEnable = graphic.isHitTarget(); })},
        {Type::PlayCartoon,
         plain<AnimSprites>([](auto& player, auto& data) { player.SetCurrent(data.cartoon.get()); },
                            [](auto& player, auto& data) { data.cartoon = player.GetCurrent(); })},
        {Type::Pos,
         smooth<Transform>([](auto& place, auto& data) { place.setLocalPosition(data.vector3); },
                           [](auto& place, auto& data) { data.vector3 = place.localPosition(); })},
        {Type::PosY,
         smooth<Transform>(
             [](auto& place, auto& data) {
                 auto& now = place.localPosition();
                 place.setLocalPosition({now.x, data.vector3.x, now.z});
             },
             [](auto& place, auto& data) { data.vector3.x = place.localPosition().y; })},
        {Type::AnchoredPos,
         smooth<RectTransform>(
             [](auto& rect, auto& data) { rect.setAnchoredPosition(data.vector3.xy()); },
             [](auto& rect, auto& data) { data.vector3 = rect.anchoredPosition(); })},
        {Type::Rect, smooth<RectTransform>(
                         [](auto& rect, auto& data) {
                             auto& [left, right, top, bottom] = data.vector4;
                             rect.setOffsetMin({left, bottom});
                             rect.setOffsetMax({-right, -top});
                         },
                         [](auto& rect, auto& data) {
                             Vector2 min = rect.offsetMin(), max = rect.offsetMax();
                             data.vector4 = {min.x, -max.x, -max.y, min.y};
                         })},
        {Type::AnchoredPosY,
         smooth<RectTransform>(
             [](auto& rect, auto& data) {
                 rect.setAnchoredPosition({rect.anchoredPosition().x, data.vector3.x});
             },
             [](auto& rect, auto& data) { data.vector3.x = rect.anchoredPosition().y; })},
        {Type::Rotate,
         smooth<Transform>(
             [](auto& place, auto& data) { place.setLocalEulerAngles(data.vector3); },
             [](auto& place, auto& data) { data.vector3 = place.localEulerAngles(); })},
        {Type::Scale,
         smooth<Transform>([](auto& place, auto& data) { place.setLocalScale(data.vector3); },
                           [](auto& place, auto& data) { data.vector3 = place.localScale(); })},
        {Type::StateRoot,
         plain<StateRoot>([](auto& root, auto& data) { root.CurrentState(data.intValue); },
                          [](auto& root, auto& data) { data.intValue = root.CurrentState(); })},
        {Type::PlayAnim,
         plain<Animator>([](auto& animator, auto& data) { animator.play(data.strValue); },
                         [](auto&, auto& data) { data.strValue.clear(); })},
        {Type::SoundByName, soundByName()},
        {Type::SoundByRes,
         plain<AudioSource>([](auto& source, auto& data) { play(source, data.clip.get()); },
                            [](auto& source, auto& data) { data.clip = source.clip; })},
        {Type::Sprite2D,
         plain<SpriteRenderer>([](auto& shown, auto& data) { shown.setSprite(data.sprite.get()); },
                               [](auto& shown, auto& data) { data.sprite = shown.sprite(); })},
    };
    return all;
}

} // namespace

const ElementAgent* Element::Agent() const
{
    auto found = agents().find(type);
    return found == agents().end() ? nullptr : &found->second;
}

} // namespace TQ::UI::State
