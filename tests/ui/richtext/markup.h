/*
 * Sets up what parsing and layout need from outside: a start style, an owner with simple answers,
 * and lookups for sprites, faces and fonts. The lookups are static members of Tools, so they are
 * set when a test begins and taken away when it ends. A test calls read and then looks into nodes;
 * the settings that it may change before are plain fields.
 */
#pragma once
#include "engine/text/text.h"
#include "engine/ui/ui_test.h"
#include "ui/richtext/element_segment.h"
#include "ui/richtext/owner.h"
#include "ui/richtext/text_parser.h"

#include <gtest/gtest.h>

/// Markup whose pictures and fonts are the test's: the sprite "gold" of 40 x 20 pixels, the faces
/// "1" and "12" of 64 x 32, and the font "黑体", also known as "黑".
struct Markup : testing::Test, QEL::Owner {
    struct PlainSprite final : QEL::ISprite {
        int32_t width() const override { return 40; }
        int32_t height() const override { return 20; }
        Ptr<Sprite> Get() const override { return nullptr; }
    };

    Markup()
    {
        using namespace QEL;
        start.font = &testFont();
        start.fontSize = 20;
        // An unknown name gives null, by which tests reach the handling of missing pictures.
        Tools::s_get_sprite = [](auto& name) {
            return name == "gold" ? std::make_shared<PlainSprite>() : nullptr;
        };
        Tools::s_get_cartoon = [](auto& name) {
            Cartoon cartoon{name, {}, 64, 32};
            return name == "1" || name == "12" ? std::make_shared<const Cartoon>(cartoon) : nullptr;
        };
        Tools::s_get_font = [this](auto& name) {
            return name == "黑" || name == "黑体" ? other.get() : nullptr;
        };
    }
    ~Markup()
    {
        // The font lookup holds this, so it must not outlive the fixture.
        QEL::Tools::s_get_sprite = nullptr;
        QEL::Tools::s_get_cartoon = nullptr;
        QEL::Tools::s_get_font = nullptr;
    }

    int32_t minLineHeight() const override { return 10; }
    QEL::Anchor anchor() const override { return alignment; }
    QEL::LineAlignment lineAlignment() const override { return QEL::LineAlignment::Bottom; }
    Ptr<const QEL::ElementSegment> elementSegment() const override
    {
        // Looked up at each call, so a test can change segment between two layouts.
        return QEL::ESFactory::Get(segment);
    }
    void SetRenderDirty() override { ++redrawn; }

    void read(std::string_view text, const QEL::TextParser::ExternalNodes& external = {})
    {
        nodes.clear();
        QEL::TextParser::parser(*this, text, start, nodes, external);
    }

    QEL::TextConfig start;
    QEL::Anchor alignment = QEL::Anchor::UpperLeft;
    std::string segment = "Default";
    // Loaded apart from testFont(), so that the two differ by address.
    std::unique_ptr<Font> other = loadTestFont();
    QEL::NodeList nodes;
    int redrawn = 0;
};
