/*
 * Answers FTP commands on the loopback address and keeps uploads in memory, where a test can look
 * at them. One thread runs the io_context, on which an accept loop starts a coroutine for each
 * client; a transfer learns the data port by EPSV and then names NLST or STOR. The current folder
 * belongs to its connection, while files, folders, commands and the planned upload reply are
 * shared with the test's thread and guarded by mutex_.
 */
#include "standin/ftp_server.h"

#include <boost/asio.hpp>

namespace asio = boost::asio;
using asio::use_awaitable;
using asio::ip::tcp;

namespace StandIn {

struct FtpServer::Connections {
    explicit Connections(FtpServer& server)
        : server(server), acceptor(io, {asio::ip::address_v4::loopback(), 0})
    {
        // Only queues the loop: it begins once thread_ calls run(), and its endless wait for
        // clients keeps run() from returning.
        asio::co_spawn(io, accept(), asio::detached);
    }

    asio::awaitable<void> accept()
    {
        while (true) {
            tcp::socket socket = co_await acceptor.async_accept(use_awaitable);
            asio::co_spawn(io, talk(std::move(socket)), asio::detached);
        }
    }

    // `line` is taken by value, so that the coroutine owns the bytes until the write is over.
    static asio::awaitable<void> say(tcp::socket& socket, std::string line)
    {
        line += "\r\n";
        co_await asio::async_write(socket, asio::buffer(line), use_awaitable);
    }

    /// Ends by the exception of a closed connection.
    asio::awaitable<void> talk(tcp::socket control)
    {
        tcp::acceptor dataDoor(io, {asio::ip::address_v4::loopback(), 0});
        std::string folder, input;
        co_await say(control, "220 ready");
        while (true) {
            // One read may bring more than a line. `size` counts up to and including the "\r\n",
            // and what follows stays in `input` for the next round.
            size_t size = co_await asio::async_read_until(control, asio::dynamic_buffer(input),
                                                          "\r\n", use_awaitable);
            std::string line = input.substr(0, size - 2);
            input.erase(0, size);
            std::string command = line.substr(0, line.find(' '));
            // "USER Anonymous" gives 5 and so "Anonymous". "PWD" would give 4, past its end, where
            // substr throws; min makes it 3 and the argument empty.
            std::string argument = line.substr(std::min(command.size() + 1, line.size()));
            note(line);
            std::string reply;
            if (command == "NLST" || command == "STOR") {
                co_await say(control, "150 go on");
                tcp::socket data = co_await dataDoor.async_accept(use_awaitable);
                if (command == "NLST")
                    co_await send(std::move(data), namesIn(folder));
                else
                    reply = keep(join(folder, argument), co_await receive(std::move(data)));
                if (reply.empty())
                    reply = "226 done";
            } else if (command == "EPSV") {
                auto port = std::to_string(dataDoor.local_endpoint().port());
                reply = "229 entering (|||" + port + "|)";
            } else {
                reply = answer(command, argument, folder);
            }
            co_await say(control, reply);
        }
    }

    static asio::awaitable<void> send(tcp::socket data, std::string text)
    {
        co_await asio::async_write(data, asio::buffer(text), use_awaitable);
    }

    // The client marks the end of an upload by closing the data connection, so the error goes into
    // `end` instead of being thrown, and what was read until then is the content.
    static asio::awaitable<std::string> receive(tcp::socket data)
    {
        std::string content;
        boost::system::error_code end;
        co_await asio::async_read(data, asio::dynamic_buffer(content),
                                  asio::redirect_error(use_awaitable, end));
        co_return content;
    }

    std::string answer(const std::string& command, const std::string& path, std::string& folder)
    {
        std::lock_guard lock(server.mutex_);
        if (command == "USER")
            return "331 password?";
        if (command == "PASS")
            return "230 welcome";
        if (command == "PWD")
            return "257 \"/\"";
        if (command == "TYPE")
            return "200 fine";
        if (command == "CWD") {
            std::string wanted = path == "/" ? "" : join(folder, path);
            if (!server.folders_.contains(wanted))
                return "550 no such folder";
            folder = wanted;
            return "250 fine";
        }
        if (command == "MKD")
            return server.folders_.insert(join(folder, path)).second ? "257 made" : "550 exists";
        return "502 unknown";
    }

    static std::string join(const std::string& folder, const std::string& name)
    {
        return folder.empty() ? name : folder + "/" + name;
    }

    void note(const std::string& line)
    {
        std::lock_guard lock(server.mutex_);
        server.commands_.push_back(line);
    }

    // For the folder "logs", start is "logs/": "logs/a.txt" is listed as "a.txt", and
    // "logs/old/b.txt" is left out for its second slash. In the root, start is empty.
    std::string namesIn(const std::string& folder)
    {
        std::lock_guard lock(server.mutex_);
        std::string names, start = join(folder, "");
        for (auto& [path, content] : server.files_)
            if (path.starts_with(start) && path.find('/', start.size()) == path.npos)
                names += path.substr(start.size()) + "\r\n";
        return names;
    }

    // A planned reply drops the content, is returned for the client and cleared, so that the next
    // upload succeeds. An empty result stands for success.
    std::string keep(const std::string& path, std::string content)
    {
        std::lock_guard lock(server.mutex_);
        if (server.uploadReply_.empty())
            server.files_[path] = std::move(content);
        return std::exchange(server.uploadReply_, "");
    }

    FtpServer& server;
    asio::io_context io;
    tcp::acceptor acceptor;
};

FtpServer::FtpServer()
    : connections_(std::make_unique<Connections>(*this)),
      thread_([this] { connections_->io.run(); })
{
}

FtpServer::~FtpServer()
{
    // stop() makes run() return although accept() never ends. The join has to come before the
    // members go that the coroutines use.
    connections_->io.stop();
    thread_.join();
}

std::string FtpServer::url(const std::string& path) const
{
    auto port = connections_->acceptor.local_endpoint().port();
    return "ftp://127.0.0.1:" + std::to_string(port) + "/" + path;
}

std::map<std::string, std::string> FtpServer::files() const
{
    std::lock_guard lock(mutex_);
    return files_;
}

std::set<std::string> FtpServer::folders() const
{
    std::lock_guard lock(mutex_);
    return folders_;
}

void FtpServer::addFolder(const std::string& path)
{
    std::lock_guard lock(mutex_);
    folders_.insert(path);
}

std::vector<std::string> FtpServer::commands() const
{
    std::lock_guard lock(mutex_);
    return commands_;
}

void FtpServer::failNextUpload(std::string reply)
{
    std::lock_guard lock(mutex_);
    uploadReply_ = std::move(reply);
}

} // namespace StandIn
