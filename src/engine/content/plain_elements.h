#pragma once
#include "engine/scene/object.h"

/// What a template leaves open is filled from "Assets/Tovu/Plain/": one template for each kind of
/// element, and the font.

/// Gives each empty reference of the component a plain element of its type, one below the other,
/// so that a screen works from its class alone. Members of `plainElementsFrom()` and of the classes
/// below it are left as they are, and so are the fields that `isOpen` denies.
void addPlainElements(Component& component,
                      const std::function<bool(std::string_view field)>& isOpen = {});

/// Texts that name no font take that of the content.
inline constexpr const char* plainFont = "Assets/Fonts/wqy-microhei.ttc";
void addPlainFonts(SceneObject& tree);
/// Has signs that other fonts lack: all currencies, Arabic, Hebrew.
inline constexpr const char* secondFont = "Assets/Fonts/Sans.ttf";
