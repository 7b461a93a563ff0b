#pragma once
#include "engine/reflection/hotfix.h"

/// A call between the client and a script, as it runs: a frame that knows where the caller's
/// arguments lie. Main thread only.
namespace reflection {

/// A native call that a script answers. The body that it replaces gets what the script hands on as
/// it got it from the caller's own places.
class Frame {
public:
    /// `owner` is whose method it is, and `self` the object.
    Frame(const void* owner, const void* self, Passings parameters, const void* const* places);
    Frame(const Frame&) = delete;
    ~Frame();
    /// The last call of that method which still runs, of any object or just of one; null without
    /// one.
    static Frame* of(const void* owner);
    static Frame* of(const void* owner, const void* self);

    /// What the script gets for the arguments.
    AnyList args() const;
    /// What the script has put in the place of an argument reaches the caller.
    void giveBack(std::span<const Any> args) const;

    /// The replaced body has been called; what it has answered.
    void noteBody() { hasRunBody_ = true; }
    void note(const Any& result);
    bool hasRunBody() const { return hasRunBody_; }
    /// The script's result; if it only hands on what the body has answered, just that.
    Any answer(Any result);

    void* place(size_t i) const { return const_cast<void*>(places_[i]); }
    Any given(size_t i) const { return seen(*parameters_[i], places_[i]); }

private:
    const void* owner_;
    const void* self_;
    Passings parameters_;
    const void* const* places_;
    Any answered_;
    bool hasRunBody_ = false;
    Frame* outer_;
};

/// The arguments of a script where a native method finds them.
class Places {
public:
    /// With a frame the method is the one that it replaces. Throws BadValue for what does not fit.
    Places(std::string_view method, Passings parameters, std::span<Any> args,
           const Frame* frame = nullptr);
    Places(const Places&) = delete;
    ~Places();

    void** data() { return places_.data(); }
    /// A result may lie in one of them, which then stays until the frame ends.
    void stayFor(const Any& result);

private:
    void giveBackMore();
    void* placed(size_t i, const Passing& passing, Any& arg);
    [[noreturn]] void fail(size_t i, const Type& wanted, const Any& arg) const;

    std::string_view method_;
    std::span<Any> args_;
    const Frame* frame_;
    AnyList own_; // what only the call needs
    std::vector<void*> places_;
};

/// Of a list or a view of them. Scripts know bytes as texts.
std::optional<ByteView> bytesIn(const Any& value);

/// What `fired` has made, as it was before: for other scripts.
Any heard(const Any& fired);

/// A script's answer as a value that the result can be made of; none if it does not fit.
std::optional<Any> fitted(const Passing& result, Any&& answer);

/// As Method::call, but what the method refers to stays where it is.
Any callInPlace(const Method& method, void* object, std::span<Any> args);

/// A result by reference may lie in an argument that only the call needed: it stays until the frame
/// ends.
void keepFor(const Any& result, AnyList args);
/// Lets go of such arguments, and of the new values that scripts have answered by reference: nobody
/// uses them any more once the frame is drawn.
void endKept();

} // namespace reflection
