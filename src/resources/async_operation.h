#pragma once
#include "engine/reflection/reflect.h"

#include <atomic>
#include <string>

namespace Tovu {

/// Work that goes on for some frames, asked once a frame by whoever waits for it.
class ASyncOperation {
public:
    virtual ~ASyncOperation() = default;
    /// Ends it as failed.
    virtual void error_message(const std::string& text)
    {
        error = text;
        isDone = true;
    }

    // A pool thread may do the work: whoever sees `isDone` also sees the error and the results.
    std::atomic<bool> isDone = false;
    std::atomic<float> progress = 0;
    std::string error; // empty: all is well
    REFLECT(ASyncOperation)
};

} // namespace Tovu
