#pragma once
#include "engine/files/files.h"

#include <stdexcept>

/// Bytes that are read, or written, one after another. What a stream cannot do throws.
class Stream {
public:
    virtual ~Stream() = default;

    virtual bool canRead() const { return true; }
    virtual bool canWrite() const { return false; }
    virtual bool canSeek() const { return true; }

    virtual int64_t length() const = 0;
    virtual int64_t position() const = 0;
    virtual void seek(int64_t position) = 0;

    /// Fills the buffer as far as it can; 0 at the end.
    virtual size_t read(std::span<uint8_t> buffer) = 0;
    virtual void write(ByteView) { throw std::logic_error("this stream is not written"); }
    virtual void flush() {}
    virtual void close() {}
};

/// What is left of the stream.
Bytes readAll(Stream& stream);

/// A stream over bytes in memory, which grow as they are written.
class MemoryStream final : public Stream {
public:
    explicit MemoryStream(Bytes bytes = {}) : bytes(std::move(bytes)) {}

    bool canWrite() const override { return true; }
    int64_t length() const override { return int64_t(bytes.size()); }
    int64_t position() const override { return int64_t(position_); }
    void seek(int64_t position) override;
    size_t read(std::span<uint8_t> buffer) override;
    void write(ByteView data) override;

    Bytes bytes;

private:
    size_t position_ = 0;
};

/// A stream over a whole file.
class FileStream final : public Stream {
public:
    explicit FileStream(const std::string& path, File::Mode mode = File::Read)
        : file_(path, mode), writes_(mode != File::Read)
    {
    }

    bool canWrite() const override { return writes_; }
    int64_t length() const override { return file_.size(); }
    int64_t position() const override { return position_; }
    void seek(int64_t position) override { position_ = position; }
    size_t read(std::span<uint8_t> buffer) override;
    void write(ByteView data) override;
    void flush() override { file_.flush(); }
    void close() override { file_.close(); }

private:
    File file_;
    bool writes_;
    int64_t position_ = 0;
};
