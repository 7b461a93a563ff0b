#pragma once
#include "engine/ui/control.h"
#include "engine/ui/text.h"

namespace Tovu {

/// The dialog of the start-up screen, with one button or two. A button runs its action first and
/// hides the dialog then.
class StartDialog : public Referable {
public:
    using Action = std::function<void()>;

    void Init();
    void Show(const std::string& title, const std::string& content, const std::string& okText,
              Action onOk);
    void Show(const std::string& title, const std::string& content, const std::string& okText,
              const std::string& cannelText, Action onOk, Action onCannel);
    void Hide();
    bool isVisable() const { return root && root->activeSelf(); }

    void OnOkBtnClick();
    void OnCannelBtnClick();

    Ref<SceneObject> root;
    Ref<Text> title, content, okText, cannelText;
    Ref<Button> ok, cannel;
    REFLECT(StartDialog, root, title, content, okText, cannelText, ok, cannel, Init, Hide,
            isVisable, OnOkBtnClick, OnCannelBtnClick)

private:
    void run(const Action& action);

    Action okFunc, cannelFunc;
    int32_t shows = 0; // so far
};

} // namespace Tovu
