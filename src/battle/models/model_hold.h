#pragma once
#include "engine/math.h"
#include "engine/scene/ref.h"

#include <optional>

namespace TQ {

class ModelBase;

/// What somebody does to a model while he keeps this. The model puts together what all of them do,
/// and rests again when the last one has gone.
///
///     ModelHold leap(actor.model.get());
///     leap.Set({.shift = {0, 1.8f, 0}, .speed = 0.7f});
class ModelHold {
public:
    struct Deed {
        Vector3 shift;              // of the body, from where it rests
        std::optional<float> speed; // of the animations; the latest one counts
        bool isUntouchable = false; // no ray meets it
    };

    explicit ModelHold(Ptr<ModelBase> model);
    ModelHold(const ModelHold&) = delete;
    ~ModelHold();

    void Set(const Deed& deed);

private:
    friend class ModelBase;
    Ref<ModelBase> model;
    Deed deed;
};

} // namespace TQ
