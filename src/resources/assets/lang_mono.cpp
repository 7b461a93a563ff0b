/*
 * Puts the listed texts and pictures into the player's language, once when a component is created
 * and again for each registered one when the language changes. Set picks the treatment by concrete
 * type; the helpers read a property, translate it and write it back. Components stand in the
 * shared list Activites from onCreated to onDestroyed.
 */
#include "resources/assets/lang_mono.h"

#include "engine/guard.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/dropdown.h"
#include "resources/assets/sprites_load.h"
#include "resources/needs.h"

namespace Tovu {
namespace {

void translate(Ref<Sprite>& sprite)
{
    sprite = TQ::SpritesLoad::LangTo(sprite.get());
}

void translate(Text& text)
{
    if (!text.text().empty()) // a log has none, and refuses any
        guarded([&] { text.setText(needs::translate(text.text())); });
}

void translate(Control& control)
{
    // The changes go into a local copy, so the control sees them only through setStateSprites.
    StateSprites sprites = control.stateSprites();
    for (auto sprite :
         {&sprites.highlighted, &sprites.pressed, &sprites.selected, &sprites.disabled})
        translate(*sprite);
    control.setStateSprites(sprites);
}

void translate(Dropdown& dropdown)
{
    auto options = dropdown.options();
    for (auto& option : options) {
        option.text = needs::translate(option.text);
        translate(option.image);
    }
    dropdown.setOptions(std::move(options));
}

} // namespace

void LangMono::Set()
{
    HOTFIX(Set);
    for (auto& one : objs) {
        Ptr<Component> component = one.get();
        if (auto text = cast<Text>(component))
            translate(*text);
        else if (auto image = cast<Image>(component))
            image->setSprite(TQ::SpritesLoad::LangTo(image->sprite()));
        else if (auto button = cast<Button>(component))
            translate(*button);
        else if (auto dropdown = cast<Dropdown>(component))
            translate(*dropdown);
        else if (component)
            needs::localize(*component);
    }
}

void LangMono::UpdateAll()
{
    HOTFIX_STATIC(UpdateAll);
    // Walks over a copy, because a Set that creates or destroys such a component would change
    // Activites during the loop.
    for (auto component : std::vector(Activites))
        component->Set();
}

void LangMono::onCreated()
{
    HOTFIX(onCreated);
    Activites.push_back(this);
    // The flag is cleared as it is read; otherwise a copy would append its whole tree to a list
    // already filled.
    if (std::exchange(isWholeTree, false)) // a copy gets the list
        object().each([&](SceneObject& one) {
            objs.insert(objs.end(), one.components().begin(), one.components().end());
        });
    Set();
}

void LangMono::onDestroyed()
{
    HOTFIX(onDestroyed);
    std::erase(Activites, this);
}

} // namespace Tovu
