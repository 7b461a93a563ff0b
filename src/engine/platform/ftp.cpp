#include "engine/platform/ftp.h"

#include "engine/files/files.h"

#include <curl/curl.h>

namespace {

constexpr size_t longestList = 4 << 20;

class Session {
public:
    explicit Session(const FtpPlace& place, const std::string& url)
    {
        set(CURLOPT_URL, url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "ftp,ftps");
        set(CURLOPT_USERNAME, place.user.c_str());
        set(CURLOPT_PASSWORD, place.password.c_str());
        set(CURLOPT_ERRORBUFFER, error_);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_CONNECTTIMEOUT, 10L);
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, 30L);
    }
    ~Session()
    {
        curl_easy_cleanup(easy_);
        curl_slist_free_all(commands_);
    }
    Session(const Session&) = delete;

    template <class T>
    void set(CURLoption option, T value)
    {
        curl_easy_setopt(easy_, option, value);
    }

    void addCommand(const std::string& command)
    {
        commands_ = curl_slist_append(commands_, command.c_str());
        set(CURLOPT_QUOTE, commands_);
    }

    void run()
    {
        CURLcode result = curl_easy_perform(easy_);
        if (result != CURLE_OK)
            throw FtpError(*error_ ? error_ : curl_easy_strerror(result));
    }

private:
    CURL* easy_ = curl_easy_init();
    curl_slist* commands_ = nullptr;
    char error_[CURL_ERROR_SIZE] = "";
};

size_t collect(char* data, size_t, size_t size, std::string* text)
{
    if (text->size() + size > longestList)
        return 0;
    text->append(data, size);
    return size;
}

/// What is being sent: exactly the bytes that the file had at the start, though it may grow.
struct Upload {
    File file;
    int64_t size = file.size(), position = 0;

    static size_t read(char* buffer, size_t, size_t room, Upload* upload)
    {
        room = std::min(room, size_t(upload->size - upload->position));
        try {
            room = upload->file.read(upload->position, {reinterpret_cast<uint8_t*>(buffer), room});
        } catch (const std::system_error&) { // may not pass through curl
            return CURL_READFUNC_ABORT;
        }
        upload->position += int64_t(room);
        return room;
    }
};

/// "ftp://host/" and the decoded path behind it.
std::pair<std::string, std::string> split(const std::string& url)
{
    size_t host = url.find("://");
    size_t slash = host == url.npos ? url.npos : url.find('/', host + 3);
    if (slash == url.npos)
        throw FtpError("the address names no folder");
    int size = 0;
    char* decoded = curl_easy_unescape(nullptr, url.c_str() + slash + 1, 0, &size);
    std::string path(decoded, size_t(size));
    curl_free(decoded);
    while (path.ends_with('/'))
        path.pop_back();
    auto isControl = [](unsigned char c) { return c < ' ' || c == 0x7f; };
    if (path.empty() || std::any_of(path.begin(), path.end(), isControl))
        throw FtpError("the address names no folder");
    return {url.substr(0, slash + 1), path};
}

} // namespace

std::vector<std::string> FtpPlace::list() const
{
    std::string text;
    Session session(*this, url.ends_with('/') ? url : url + "/");
    session.set(CURLOPT_DIRLISTONLY, 1L);
    session.set(CURLOPT_WRITEFUNCTION, collect);
    session.set(CURLOPT_WRITEDATA, &text);
    session.run();
    std::vector<std::string> names;
    for (size_t at = 0, end; at < text.size(); at = end + 1) {
        end = std::min(text.find('\n', at), text.size());
        std::string name = text.substr(at, end - at);
        if (name.ends_with('\r'))
            name.pop_back();
        if (!name.empty())
            names.push_back(name);
    }
    return names;
}

void FtpPlace::makeFolder() const
{
    auto [server, path] = split(url);
    Session session(*this, server);
    session.addCommand("MKD " + path);
    session.set(CURLOPT_NOBODY, 1L);
    session.run();
}

void FtpPlace::store(const std::string& file) const
{
    Upload upload{File(file)};
    Session session(*this, url);
    session.set(CURLOPT_UPLOAD, 1L);
    session.set(CURLOPT_INFILESIZE_LARGE, curl_off_t(upload.size));
    session.set(CURLOPT_READFUNCTION, Upload::read);
    session.set(CURLOPT_READDATA, &upload);
    session.run();
}
