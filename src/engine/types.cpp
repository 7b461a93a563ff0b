/*
 * Hands the engine's built-in types to registerTypes in two steps. The types of the asset kinds
 * come first, taken from assetKinds() at run time; then follows one fixed list with SceneObject
 * and the components, grouped by what they serve. Nothing is kept here: the function only passes
 * on the addresses of type descriptions that live elsewhere.
 */
#include "engine/types.h"

#include "engine/animation/animator.h"
#include "engine/draw/camera.h"
#include "engine/draw/light.h"
#include "engine/draw/line_renderer.h"
#include "engine/draw/mesh_renderer.h"
#include "engine/draw/particle_system.h"
#include "engine/draw/skinned_mesh_renderer.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/text_renderer.h"
#include "engine/physics/box_collider_2d.h"
#include "engine/physics/collider.h"
#include "engine/platform/audio.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/hit_tester.h"
#include "engine/ui/input_field.h"
#include "engine/ui/list_view.h"
#include "engine/ui/pointer_input.h"
#include "engine/ui/pointer_trigger.h"
#include "engine/ui/scroll_adapter.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

// A component class is not found by itself: one that is missing from the list below still
// compiles, but this function does not register it. ClipMask, the base of RectMask and
// StencilMask, has no entry of its own.
void registerEngineTypes()
{
    // registerTypes takes a list, so each kind goes in as a list of one. A kind added to
    // assetKinds() is picked up here without an edit.
    for (auto& kind : assetKinds())
        registerTypes({&kind.type()});
    registerTypes({
        &typeOf<SceneObject>(),
        // Drawing
        &typeOf<Camera>(),
        &typeOf<SpriteRenderer>(),
        &typeOf<MeshRenderer>(),
        &typeOf<SkinnedMeshRenderer>(),
        &typeOf<LineRenderer>(),
        &typeOf<TextRenderer>(),
        &typeOf<ParticleSystem>(),
        &typeOf<Light>(),
        // Rays
        &typeOf<BoxCollider>(),
        &typeOf<BoxCollider2D>(),
        // Sound
        &typeOf<AudioSource>(),
        &typeOf<AudioListener>(),
        // Canvases
        &typeOf<Canvas>(),
        &typeOf<CanvasScaler>(),
        &typeOf<CanvasGroup>(),
        &typeOf<CanvasRenderer>(),
        &typeOf<RectMask>(),
        &typeOf<StencilMask>(),
        // Graphics
        &typeOf<Image>(),
        &typeOf<RawImage>(),
        &typeOf<Text>(),
        &typeOf<Shadow>(),
        &typeOf<Outline>(),
        // Layout
        &typeOf<LayoutElement>(),
        &typeOf<HorizontalGroup>(),
        &typeOf<VerticalGroup>(),
        &typeOf<GridGroup>(),
        &typeOf<SizeFitter>(),
        // Events
        &typeOf<EventSystem>(),
        &typeOf<PointerInputModule>(),
        &typeOf<CanvasHitTester>(),
        &typeOf<PointerTrigger>(),
        // Controls
        &typeOf<Button>(),
        &typeOf<Toggle>(),
        &typeOf<ToggleGroup>(),
        &typeOf<Slider>(),
        &typeOf<Scrollbar>(),
        &typeOf<ScrollView>(),
        &typeOf<InputField>(),
        &typeOf<Dropdown>(),
        &typeOf<OptionList>(),
        // Movement
        &typeOf<Animator>(),
        // Lists
        &typeOf<ListRow>(),
        &typeOf<ListView>(),
        &typeOf<TileView>(),
        &typeOf<VariableListView>(),
        &typeOf<ComboboxView>(),
    });
}
