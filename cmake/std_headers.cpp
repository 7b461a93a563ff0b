// Carries the precompiled standard headers; every other target reuses them.
