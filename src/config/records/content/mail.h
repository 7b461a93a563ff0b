/*
 * Declares three tables for mails, two keyed by number and EmailConfigValueLO by string. The texts
 * of a template are LangText, while the content of EmailConfigValueLO is a plain string, so a
 * number in it must be parsed by its reader.
 */
#pragma once
#include "config/table.h"

namespace Config {

/// The texts of a mail that the game itself sends.
struct EmailTemplateConfigLO : Table<EmailTemplateConfigLO, int32_t> {
    int32_t id = 0;
    int32_t expireTime = 0;
    LangText title;
    LangText content; // for PostConfigLO::ToStringContent
    int32_t senderNpcId = 0;
    LangText senderName;
    REFLECT(EmailTemplateConfigLO, id, expireTime, title, content, senderNpcId, senderName)
};

struct EmailId2NameConfigLO : Table<EmailId2NameConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    REFLECT(EmailId2NameConfigLO, id, name)
};

struct EmailConfigValueLO : Table<EmailConfigValueLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(EmailConfigValueLO, id, content)
};

} // namespace Config
