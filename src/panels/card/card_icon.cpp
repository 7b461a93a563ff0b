/*
 * Draws a card record into whichever images and text a widget has, and turns a post into the words
 * of a log row.
 */
#include "panels/card/card_icon.h"

#include "config/records/content/post.h"
#include "modules/barrack/barrack_data.h"
#include "net/messages/chat.h"

namespace TQ::UI {

void showCard(const Config::BarrackCardConfigLO& card, const Ref<Image>& frame,
              const Ref<Image>& icon, const Ref<Image>& border, const Ref<Text>& name)
{
    if (frame)
        setSprite(frame, cardFrameOf(card.quality));
    if (icon)
        setSprite(icon, card.icon);
    if (border)
        setSprite(border, filled("img_ka_{0}", card.quality));
    if (name)
        name->setText(card.name.text());
}

void CardIcon::SetData(Ptr<const Config::BarrackCardConfigLO> card)
{
    HOTFIX(SetData, card);
    // amountBg takes the place of the border, so it gets the quality sprite: quality 5 gives
    // img_ka_5. A null card leaves the former picture.
    if (card)
        showCard(*card, background, icon, amountBg, nameTxt);
}

static std::string textOf(const NetProto::PostVo& post)
{
    if (!post.postContent.empty())
        return Lang::To(post.postContent);
    // Without ready text, the template of the post's id is filled with post.content; an id that
    // has no row gives an empty line.
    auto row = Config::PostConfigLO::TryGetValue(post.id);
    return row ? Config::PostConfigLO::ToHBContent(row->template_.text(), post.content) : "";
}

void CardLogItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto post = item.as<NetProto::PostVo>();
    logTxt->setText(post ? textOf(*post) : "");
}

} // namespace TQ::UI
