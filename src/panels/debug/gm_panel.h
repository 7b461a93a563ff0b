#pragma once
#include "app/cache_data.h"
#include "engine/ui/input_field.h"
#include "panels/screen.h"
#include "ui/input/button_method.h"
#include "ui/panels/table_panel.h"

namespace TQ::UI {

/// A class of pages that gets a tab of the GM panel without standing in its template.
struct GMPage {
    std::string_view pageName; // empty: the name of the class
    const Type& type;

    /// In the order of their tabs.
    static std::vector<GMPage> All();
};

/// What the device remembers of the GM panel.
struct GMCacheData {
    Any Get(const std::string& key) const;
    /// None removes the key.
    void Set(const std::string& key, const Any& value);

    std::string page;
    std::string gmr_inpType, gmr_inpCode, gmr_inpAmount; // only kept
    OrderedMap<std::string, Any> kvs;                    // the last text of each input
    REFLECT(GMCacheData, page, gmr_inpType, gmr_inpCode, gmr_inpAmount, kvs, Get, Set)
};

/// The developers' tools, on pages that build themselves from its elements.
class GMPanel : public TablePanel {
public:
    /// One entry of the cache.
    template <class T>
    struct KV {
        /// An entry of another type is dropped.
        std::optional<T> value() const
        {
            Any entry = data.data.Get(key);
            if (auto found = entry.get<T>())
                return *found;
            if (!entry.isNone())
                set({});
            return {};
        }
        void set(const Any& entry) const
        {
            data.data.Set(key, entry);
            data.Save();
        }

        LocalCacheData<GMCacheData>& data;
        std::string key;
    };

    template <class T>
    KV<T> GetCacheValue(const std::string& key)
    {
        return {cacheData, key};
    }
    /// Null if there is none.
    Ptr<SceneObject> CreateTemplate(const std::string& name) const;
    /// With its tab.
    TablePage& CreatePageData(std::string_view name, const Type& type);

    Ref<StateRoot> btnTemplate; // its second element shows the page
    Ref<SceneObject> pageTemplate;
    OrderedMap<std::string, Ref<SceneObject>> elementsTemplate;
    LocalCacheData<GMCacheData> cacheData;

protected:
    void OnInit() override;
    void OnHide() override;

    REFLECT_DERIVED(GMPanel, TablePanel, btnTemplate, pageTemplate, CreateTemplate)
};

/// A page that makes its own controls, one below the other. What the panel has no template for is
/// left out, and the answer is null.
class GMPageBase : public TablePage {
public:
    /// Gets what was typed; true keeps it for the next time.
    using OnInput = std::function<bool(const std::string& text)>;

    Ptr<GMPanel> gmPanel() const;

    Ptr<SceneObject> CreateElement(const std::string& name);
    template <class Element>
    Ptr<Element> CreateElement()
    {
        auto made = CreateElement(std::string(typeOf<Element>().shortName()));
        return made ? made->template get<Element>() : nullptr;
    }
    Ptr<Text> CreateLabel(const std::string& text = {});
    Ptr<Button> CreateButton(const std::string& name, std::function<void()> action);
    Ptr<InputField> CreateInputField();
    /// With a button that bears the key.
    Ptr<InputField> CreateInputField(const std::string& key, OnInput action, std::string hint = {});
    /// Controls for described methods of the object: a button, with an input for one parameter.
    void InitByUI(Component& owner, std::span<const ButtonMethod> methods);

protected:
    Routine OnInit() override;
    /// Those of the page itself.
    virtual std::span<const ButtonMethod> buttonMethods() const { return {}; }
    virtual void OnInited();

    REFLECT_DERIVED(GMPageBase, TablePage, CreateLabel, CreateButton)
};

/// Shows the frame rate above everything else.
class GMShowPanel : public UIPanelBase {
public:
    bool OnEscapeKey() override;
    void DestroySelf() override;

    Ref<Text> text;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(GMShowPanel, UIPanelBase, text)
};

} // namespace TQ::UI
