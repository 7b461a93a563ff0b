#pragma once

/// Registers what the buttons of an item's or equipment's tips do, by the names that the table of
/// buttons gives them: "useItem", "wearEquip".
void addThingButtons();
