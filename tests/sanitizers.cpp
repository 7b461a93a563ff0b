// What the sanitizers are told in every test program, however it is started.

extern "C" {

const char* __asan_default_options()
{
    return "detect_stack_use_after_return=1:strict_init_order=1:check_initialization_order=1";
}

const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

const char* __tsan_default_options()
{
    return "halt_on_error=1:second_deadlock_stack=1";
}

/// Leaks of the graphics driver and of the desktop's message bus, which we cannot mend.
const char* __lsan_default_suppressions()
{
    return "leak:_dri.so\n"
           "leak:libEGL_mesa\n"
           "leak:libdbus-1\n";
}
}
