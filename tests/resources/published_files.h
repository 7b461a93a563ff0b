#pragma once
#include "standin/web_server.h"

#include <map>
#include <random>

/// A folder of files on a web server, with its version and its list. What is published replaces the
/// old content as an upload does: the files first, the version last.
class PublishedFiles {
public:
    /// `ending` stands behind the names in the addresses.
    PublishedFiles(StandIn::WebServer& web, std::string lists, std::string files,
                   std::string ending = {})
        : web_(web), lists_(std::move(lists)), files_(std::move(files)), ending_(std::move(ending))
    {
    }

    void publish(const std::map<std::string, std::string>& changes)
    {
        ++version_;
        std::string list;
        for (auto& [name, content] : changes) {
            content_[name] = content;
            checks_[name] = version_;
            web_.serve(address(name), content);
        }
        for (auto& [name, content] : content_)
            list += name + "\t" + std::to_string(content.size()) + "\t" +
                    std::to_string(checks_[name]) + "\n";
        web_.serve(lists_ + "filelist.txt", list);
        web_.serve(lists_ + "version.txt", std::to_string(version_));
    }
    /// Some files anew, most of them as long as before.
    void publishSome(std::mt19937& random)
    {
        std::map<std::string, std::string> changes;
        for (auto& [name, content] : content_)
            if (random() % 3 == 0)
                changes[name] = std::string(random() % 4 ? content.size() : 1 + random() % 40,
                                            char('a' + version_ % 26));
        publish(changes);
    }
    /// Something goes wrong with the next answers.
    void disturb(std::mt19937& random)
    {
        using enum StandIn::Fault;
        std::pair<StandIn::Fault, int64_t> faults[] = {{BreakAfter, 1 + random() % 9},
                                                       {Status, 500},
                                                       {LoginPage, 0},
                                                       {NoLength, 0},
                                                       {IgnoreRange, 0}};
        auto file = content_.begin();
        std::advance(file, random() % content_.size());
        auto& [fault, n] = faults[random() % std::size(faults)];
        web_.fault(address(file->first), fault, n);
        if (random() % 4 == 0)
            web_.fault(lists_ + (random() % 2 ? "version.txt" : "filelist.txt"), Status, 500);
    }

    std::string address(const std::string& name) const { return files_ + name + ending_; }
    const std::map<std::string, std::string>& content() const { return content_; }

private:
    StandIn::WebServer& web_;
    const std::string lists_, files_, ending_;
    std::map<std::string, std::string> content_;
    std::map<std::string, int> checks_;
    int version_ = 0;
};
