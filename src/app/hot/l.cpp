#include "app/hot/l.h"

#include "engine/repeats.h"
#include "engine/scene/ref.h"

namespace qel {

L::Sink L::active = [](console::Level level, const std::string& text) {
    console::write(level, text);
};

void L::LogException()
{
    if (isOldNews())
        return;
    try {
        throw;
    } catch (const Gone& gone) {
        LogWarningFormat("{0}", gone.what());
    } catch (const std::exception& error) {
        write(console::Level::Exception, filled("{0}: {1}", dynamicTypeName(error), error.what()));
    } catch (...) {
        write(console::Level::Exception, "unknown exception");
    }
}

} // namespace qel
