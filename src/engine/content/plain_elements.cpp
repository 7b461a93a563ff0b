#include "engine/content/plain_elements.h"

void addPlainElements(Component&) {}
