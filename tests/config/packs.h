/*
 * Lets a test write data files, as text or as bytes, by names relative to Data/, with the lang
 * folder made beforehand.
 */
#pragma once
#include "game/test_content.h"

/// Packs whose data files the test writes.
struct Packs : TestContent {
    Packs() { files::createFolder(data + "lang"); }

    void write(const std::string& name, std::string_view content)
    {
        TestContent::write("Data/" + name, content);
    }
    void write(const std::string& name, const Bytes& content) { write(name, textOf(content)); }

    const std::string data = packs + "Data/";
};
