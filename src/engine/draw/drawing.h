#pragma once
#include "engine/draw/draw_list.h"

/// The part of the frame in which cameras draw.
namespace drawing {

/// What every camera draws now, and then what lies over everything. Good until the next call.
std::vector<DrawPass>& list();
/// For what lies over everything: one unit is one pixel, (0, 0) the lower left corner.
DrawPass overlay();
/// Has the device carry it out, image effects included.
void frame();
/// Joins the frame loop; the engine can run without.
void start();

} // namespace drawing
