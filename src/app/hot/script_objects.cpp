/*
 * Registers the functions by which scripts build and change scenes: the tree of objects, their
 * places and their controls. The first parameter of each function is the object that it is called
 * on, so one name can serve several classes. An assignment in a script, such as `copy.siblingIndex
 * = 1`, arrives at the function with "set" before the name. Places among children count from 1 in
 * scripts and from 0 in the engine, and are converted here.
 */
#include "app/hot/script_objects.h"

#include "engine/content/box.h"
#include "engine/content/clone.h"
#include "engine/script/members.h"
#include "engine/text/text.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"

namespace qel {
namespace {

using Object = SceneObject;

// The name comes from a script, so it may be unknown or belong to something that is no component.
// Both end in BadValue before the object is touched.
Ptr<Component> addPart(Object& object, const std::string& name)
{
    auto type = members::type(name);
    if (!type || !type->is(typeOf<Component>()))
        throw BadValue(filled("there is no component {0}", name));
    return object.add(*type);
}

void addTree()
{
    members::add(
        "clone", +[](Object& object, Ptr<Object> parent) { return &clone(object, parent); });
    members::add(
        "parent", +[](Object& object) { return object.parent(); });
    members::add(
        "setParent", +[](Object& object, Ptr<Object> parent) {
            // Without this check an object could become its own ancestor, and the tree would close
            // into a loop. It stands before the change, so a refused move leaves the tree as it
            // was. A null parent has nothing to check and goes straight on.
            if (parent && parent->isBelow(object))
                throw BadValue("an object can't stand below itself");
            object.setParent(parent, false);
        });
    members::add(
        "childCount", +[](Object& object) { return int32_t(object.childCount()); });
    // Place 1 asks for child(0), and a place equal to childCount for the last child.
    members::add(
        "child", +[](Object& object, int32_t place) { return object.child(size_t(place - 1)); });
    members::add(
        "siblingIndex", +[](Object& object) { return int32_t(object.siblingIndex() + 1); });
    members::add(
        "setSiblingIndex", +[](Object& object, int32_t place) {
            // Raising the place to 1 first keeps the subtraction from going below zero, which
            // size_t would turn into a huge index. So 3 becomes 2, while 1, 0 and -5 all become 0.
            object.setSiblingIndex(size_t(std::max(place, 1) - 1));
        });
    members::add("add", &addPart);
}

void addPlaces()
{
    members::add(
        "setBox", +[](Object& object, const Box& box) { box.place(object.addRect()); });
    members::add(
        "localPosition", +[](Object& object) { return object.localPosition(); });
    members::add(
        "setLocalPosition",
        +[](Object& object, const Vector3& place) { object.setLocalPosition(place); });
    members::add(
        "position", +[](Object& object) { return object.position(); });
    members::add(
        "setPosition", +[](Object& object, const Vector3& place) { object.setPosition(place); });
    members::add(
        "localScale", +[](Object& object) { return object.localScale(); });
    members::add(
        "setLocalScale",
        +[](Object& object, const Vector3& scale) { object.setLocalScale(scale); });
    members::add(
        "localEulerAngles", +[](Object& object) { return object.localEulerAngles(); });
    members::add(
        "setLocalEulerAngles",
        +[](Object& object, const Vector3& angles) { object.setLocalEulerAngles(angles); });
}

/// `toggle.isOn = true` does what a finger would: others are told, and no value is beyond its
/// limits. Who only shows what holds anyway sets it silently.
void addControls()
{
    members::add(
        "setEnabled", +[](Component& part, bool on) { part.setEnabled(on); });
    members::add(
        "setIsOn", +[](Toggle& toggle, bool on) { toggle.setIsOn(on); });
    // The value is offered for SlidingControl, but the limits below for Slider alone.
    members::add(
        "setValue", +[](SlidingControl& slider, float value) { slider.setValue(value); });
    members::add(
        "setMinValue", +[](Slider& slider, float value) { slider.setMinValue(value); });
    members::add(
        "setMaxValue", +[](Slider& slider, float value) { slider.setMaxValue(value); });
    // The number goes on unchanged, without the shift by one that places among children get.
    members::add(
        "setValue", +[](Dropdown& dropdown, int32_t value) { dropdown.setValue(value); });
    members::add(
        "setText", +[](InputField& field, const std::string& text) { field.setText(text); });
    members::add(
        "setFillAmount", +[](Image& image, float amount) { image.setFillAmount(amount); });
    // One name for four kinds of control, each with its own type of value: bool, float, whole
    // number or text. An Image has no such counterpart to its setter.
    members::add(
        "setSilently", +[](Toggle& toggle, bool on) { toggle.setSilently(on); });
    members::add(
        "setSilently", +[](SlidingControl& slider, float value) { slider.setSilently(value); });
    members::add(
        "setSilently", +[](Dropdown& dropdown, int32_t value) { dropdown.setSilently(value); });
    members::add(
        "setSilently",
        +[](InputField& field, const std::string& text) { field.setSilently(text); });
}

} // namespace

void registerScriptObjects()
{
    addTree();
    addPlaces();
    addControls();
}

} // namespace qel
