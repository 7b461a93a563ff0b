/*
 * Holds the DESCRIBE that goes with DESCRIBED_ONCE in the header.
 */
#include "engine/animation/clip.h"

DESCRIBE(AnimationClip);
