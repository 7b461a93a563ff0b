#pragma once

/// Makes the floor's components known to templates and scripts.
void registerNetTypes();
