#pragma once
#include "battle/models/model_base.h"

namespace TQ {

/// Something that changes the look of a model while it is open. It is made when it is first opened
/// and stays on the model's root.
///
///     ModelEffectBase::Open<HittedMatEffect>(model);
///     ModelEffectBase::Open<BindPosEffect>(model, marker); // one for each key
///     ModelEffectBase::Close<BindPosEffect>(model, marker);
class ModelEffectBase : public Component {
public:
    /// Tells effects of one kind apart: the same object, the same effect.
    struct KeyBase {
        virtual ~KeyBase() = default;
    };
    using Key = Shared<const KeyBase>;

    /// Without a model, or before it has loaded, nothing happens.
    template <class T>
    static void Open(Ptr<IModel> model, const Key& key = {})
    {
        if (!model || !model->root)
            return;
        auto effect = find<T>(*model, key);
        if (!effect) {
            effect = &model->root->add<T>();
            effect->model = model;
            effect->key = key;
            effect->ModelEffectBase::Init(); // a kind may have an `Init` of its own
        }
        effect->Open();
    }
    template <class T>
    static void OpenAction(Ptr<IModel> model)
    {
        Open<T>(model);
    }
    template <class T>
    static void Close(Ptr<IModel> model, const Key& key = {})
    {
        if (auto effect = model && model->root ? find<T>(*model, key) : nullptr)
            effect->Close();
    }

    void Init() { OnInit(); }
    void Open();
    void Close();

    Ref<IModel> model;
    Key key;

protected:
    virtual void OnInit() = 0;
    virtual void OnOpen() = 0;
    virtual void OnClose() = 0;

private:
    template <class T>
    static Ptr<T> find(IModel& model, const Key& key)
    {
        for (Ptr<Component> one : model.root->components())
            if (auto effect = cast<T>(one); effect && effect->key == key)
                return effect;
        return nullptr;
    }

    REFLECT_DERIVED(ModelEffectBase, Component, model, Init)
};
using IModelEffect = ModelEffectBase;

} // namespace TQ
