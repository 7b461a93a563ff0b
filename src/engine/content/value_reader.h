#pragma once
#include "engine/content/template.h"
#include "engine/ui/ui_event.h"

/// Writes the values of a content text into described members. What does not fit is reported and
/// skipped. References into the tree are connected at the end, when the tree is whole.
class ValueReader {
public:
    explicit ValueReader(std::vector<ContentProblem>& problems) : problems_(problems) {}

    void read(const DataNode& node, const Type& type, void* target);
    void readFields(const DataNode& node, const Type& type, void* object);
    void readComponent(const DataNode& node, Component& component);
    void connect(SceneObject& root);

private:
    void problem(const DataNode& node, const Type& type);
    void write(const DataNode& node, const Type& type, void* target);
    bool isAwaited(const Type& type, const void* target) const;
    void readPointer(const DataNode& node, const Type& type, void* target);
    void readObject(const DataNode& node, const Type& type, void* target);
    void checkListeners();
    void readColor(const DataNode& node, const Type& type, void* target);

    struct Reference {
        const DataNode node;
        const Type& type;
        void* target; // stays where it is: members are filled in place
        SceneObject* from;
    };
    static void* find(const Reference& reference, SceneObject& root);

    SceneObject* reading_ = nullptr; // whose component is being read
    std::vector<ContentProblem>& problems_;
    std::vector<Reference> references_;
    std::vector<std::pair<int, const AuthoredListener*>> listeners_; // with their lines
    std::set<const void*> awaited_; // lists and the like that hold some of both
};
