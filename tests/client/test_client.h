#pragma once
#include "standin/operators.h"
#include "test_engine.h"

/// The whole client in empty folders, and the servers that it needs.
///
///     TestClient client;
///     client.start();
///     client.until([&] { return client.shows("LoginPanel"); });
class TestClient : public TestEngine {
public:
    explicit TestClient(const StandIn::Operators::Change& change = {});
    ~TestClient();

    /// As the player opens it, once more after the last run.
    void start();
    void quit();
    /// False if that does not happen.
    bool reachesLogin();
    /// The same, and then signs in with the device's account, so that a server is chosen.
    bool signsIn();

    /// The panel is on the screen.
    bool shows(std::string_view panel) const;
    /// A text on the screen contains that: of a notice, a dialog, a panel.
    bool said(std::string_view text) const;
    /// Clicks the button with that text; false if there is none on the screen.
    bool press(std::string_view button);
    bool logged(std::string_view text) const;

    /// To the first server of the client's list.
    void connect();

    StandIn::Operators operators;
    StandIn::WebServer& web = operators.web;
    StandIn::GameServer& game = operators.game;

private:
    void forget();

    struct Log;
    std::unique_ptr<Log> log_;
};
