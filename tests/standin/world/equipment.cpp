/*
 * Keeps the player's equipment and answers requests 21/1 to 21/11 about it: wearing, dismantling,
 * enhancing, recasting, locking and handling gems. One Armoury, owned jointly by the handlers,
 * holds the pieces and the enhancement level of each part; levels belong to the part and outlast a
 * change of piece. Requests name a piece by id, find turns the id into a reference or a refusal,
 * and replies that show one of the pieces carry a copy. Gems in a piece are not in the bag, so
 * they are taken on inlay and given back on dismount, taking off or dismantling.
 */
#include "standin/world/equipment.h"

#include "engine/text/text.h"
#include "net/messages/result_codes.h"

namespace StandIn {
namespace {

using Piece = Shared<EquipVo>;

PartType partOf(const EquipVo& piece)
{
    return fromText<PartType>(World::row("EquipConfigLO", piece.baseId)["part"].text()).value();
}

/// All pieces of the player, worn or not.
struct Armoury {
    explicit Armoury(World& world) : world(world) {}

    // The reference points into a vector and holds only until pieces are added or erased again.
    EquipVo& add(int32_t baseId)
    {
        return pieces.emplace_back(newPiece(world.newId(), world.player.id, baseId));
    }
    EquipVo& find(const Any& id)
    {
        auto piece = std::ranges::find(pieces, id.number<int64_t>(), &EquipVo::id);
        if (piece == pieces.end())
            throw Refusal{EquipResultCode::EQUIP_NOT_EXIST};
        return *piece;
    }
    /// Copies go out: a reply is written while the next answer may run. They belong to whoever is
    /// signed in.
    Piece copyOf(const EquipVo& piece) const
    {
        auto copy = std::make_shared<EquipVo>(piece);
        copy->owner = world.player.id;
        return copy;
    }
    // Lists the gems as rewards, for example 2_1052_1 followed by a comma. A piece without gems
    // yields an empty string.
    static std::string gemsIn(const EquipVo& piece)
    {
        std::string gems;
        for (auto [hole, gem] : piece.gems)
            gems += filled("2_{0}_1,", gem);
        return gems;
    }
    /// Its gems go back into the bag.
    std::vector<RewardResult> takeOff(EquipVo& piece)
    {
        // The gems must be read before the next line clears them, or nothing would come back to
        // the bag.
        auto gems = gemsIn(piece);
        piece.gems.clear();
        piece.wear = false;
        return world.give(gems);
    }

    Any loginInfo() const
    {
        EquipLoginInfo info{.partEnhanceLv = levels, .decompositionAmount = ironLeft};
        // Only worn pieces go into the login info, keyed by part; the whole list is fetched with
        // request 21/1.
        for (auto& piece : pieces)
            if (piece.wear)
                info.partEquip[partOf(piece)] = copyOf(piece);
        return info;
    }

    Any wear(const Params& p)
    {
        auto& piece = find(p["equipId"]);
        // Whatever is worn on the same part comes off first, which may be the piece itself.
        // Setting its flag after the loop therefore matters. The gems of the old piece stay in it.
        for (auto& old : pieces)
            if (old.wear && partOf(old) == partOf(piece))
                old.wear = false;
        piece.wear = true;
        return success(WearEquipVo{{}, copyOf(piece)});
    }

    Any dismantle(const Params& p)
    {
        std::string rewards, gems;
        auto ids = p["ids"].to<AnyList>();
        // This loop only checks and adds up, and the pieces are erased in a second one. If the
        // third id is unknown, worn or locked, the first two pieces are still there.
        for (auto& id : ids) {
            auto& piece = find(id);
            if (piece.wear || piece.equipLock)
                throw Refusal{EquipResultCode::NOT_CAN_DECOMPOSITION};
            // The original base row counts, which recast leaves alone, so recasting does not
            // change what dismantling brings.
            auto& base = World::row("EquipBaseAttrsConfigLO", piece.originalBaseAttrsId);
            rewards += base["decomposeReward"].text() + ",";
            gems += gemsIn(piece);
        }
        for (auto& id : ids)
            std::erase_if(pieces, [&](auto& piece) { return piece.id == id.number<int64_t>(); });
        // Only the rewards are merged; the returned gems follow as separate results.
        auto given = merged(world.give(rewards));
        std::ranges::copy(world.give(gems), std::back_inserter(given));
        return success(EquipDecompositionVo{{}, given, ironLeft});
    }
    // Adds up results with the same code in order of first appearance: amounts 3 and 4 of one code
    // become a single entry of 7. The type is not compared.
    static std::vector<RewardResult> merged(const std::vector<RewardResult>& rewards)
    {
        std::vector<RewardResult> all;
        for (auto& reward : rewards) {
            auto same = std::ranges::find(all, reward.code, &RewardResult::code);
            if (same == all.end())
                all.push_back(reward);
            else
                same->amount += reward.amount;
        }
        return all;
    }

    /// As often as the player can.
    Any enhance(const Params& p)
    {
        EquipEnhanceVo done{.partType = PartType(p["prat"].number<int32_t>())};
        // A reference into levels, so the loop raises the stored level itself, step by step.
        auto& level = levels[done.partType];
        try {
            // The price is that of the level being left. With 10 times asked, the part at 5 and
            // the player at 7, levels 5 and 6 are paid, and the limit then stops the loop at 7.
            for (auto left = p["times"].number<int32_t>(); left > 0; --left, ++level) {
                if (level >= world.player.level)
                    throw Refusal{EquipResultCode::ENHANCE_LEVEL_LIMIT};
                auto paid = world.take(World::row("EquipEnhanceConfigLO", level)["cost"].text());
                std::ranges::copy(paid, std::back_inserter(done.costResult));
            }
        } catch (const Refusal&) {
            // A refusal reaches the client only if nothing was paid. After at least one paid step
            // it merely ends the loop, and the reply reports what was achieved.
            if (done.costResult.empty())
                throw;
        }
        done.currentLevel = level;
        // Progress counts the best part, not the one just enhanced.
        world.onProgress("enhancing",
                         std::ranges::max(levels, {}, [](auto& one) { return one.second; }).second);
        return success(done);
    }

    Any recast(const Params& p)
    {
        auto& piece = find(p["equipId"]);
        auto& base = World::row("EquipBaseAttrsConfigLO", piece.baseAttrsId);
        // A base row without nextId is the last of its chain.
        if (base["nextId"].isNone())
            throw Refusal{EquipResultCode::MAX_QUALITY};
        auto paid = world.take(base["cost"].text());
        piece.baseAttrsId = base["nextId"].number<int32_t>();
        // Additions climb along their own chains; one that is already at the end keeps its row
        // while the base still rises.
        for (auto& id : piece.additionAttrs)
            if (auto& next = World::row("EquipAdditionAttrsConfigLO", id)["nextId"]; !next.isNone())
                id = next.number<int32_t>();
        return success(EquipRecastVo{paid, copyOf(piece)});
    }

    Any inlay(const Params& p)
    {
        auto& piece = find(p["equipId"]);
        // The gem is taken first, so a missing gem is refused before the hole changes.
        auto paid = world.take(filled("2_{0}_1", p["gemId"]));
        piece.gems[p["index"].number<int32_t>()] = p["gemId"].number<int32_t>();
        return success(paid);
    }

    Any dismount(const Params& p)
    {
        auto& piece = find(p["equipId"]);
        auto hole = p["index"].number<int32_t>();
        // Asked before the lookup below, since indexing a map would create the missing hole.
        if (!piece.gems.contains(hole))
            throw Refusal{EquipResultCode::NOT_CONTAINS_GEM};
        // The gem has to be given before the hole is erased, as its id is read from there.
        auto gem = world.give(filled("2_{0}_1", piece.gems[hole]));
        piece.gems.erase(hole);
        return success(DismountVo{gem, copyOf(piece)});
    }

    Any synthesize(const Params& p)
    {
        auto gem = p["targetGemId"].number<int32_t>();
        // Counts entries in the bag, so three gems must lie there as three items. Three of 1051
        // become one 1052, the next id.
        if (std::ranges::count(world.items, gem, &ItemVo::baseId) < 3)
            throw Refusal{ItemResultCode::ITEM_NOT_ENOUGH};
        CostAndRewardVo done;
        while (done.costs.size() < 3)
            done.costs.push_back(world.take(filled("2_{0}_1", gem)).front());
        done.rewards = world.give(filled("2_{0}_1", gem + 1));
        return success(done);
    }

    // The world's handlers own the armoury, which only refers back to the world.
    World& world;
    std::vector<EquipVo> pieces;
    OrderedMap<PartType, int32_t> levels;
    int32_t ironLeft = 500; // that dismantling may still bring today
};

// Six worn pieces, ten spare ones and a locked one. The part of 10019 starts at level 8 and the
// others at 5, and the front piece, again 10019, carries a gem in hole 0.
void stock(Armoury& armoury)
{
    for (int32_t baseId : {10019, 10020, 10021, 10013, 10014, 10015}) {
        auto& piece = armoury.add(baseId);
        piece.wear = true;
        armoury.levels[partOf(piece)] = baseId == 10019 ? 8 : 5;
    }
    armoury.pieces.front().gems[0] = 1052;
    for (int32_t baseId : {10037, 10029, 10025, 10026, 10027, 10022, 10011, 10001, 10002, 10004})
        armoury.add(baseId);
    armoury.add(10047).equipLock = true;
}

} // namespace

EquipVo newPiece(int64_t id, int64_t owner, int32_t baseId)
{
    constexpr int32_t lines = 5; // of additions, each beginning at a row 11, 21 ...
    auto& row = World::row("EquipConfigLO", baseId);
    auto base = row["baseAttrsId"].number<int32_t>();
    EquipVo piece{id, owner, false, baseId, base, base};
    // Half the colour, rounded down, is the number of additions. For base 10037 with colour 4, the
    // remainders 2 and 3 give rows 31 and 41; after 51 the rows start over at 11.
    for (int32_t i = 0; i < row["color"].number<int32_t>() / 2; ++i)
        piece.additionAttrs.push_back((baseId + i) % lines * 10 + 11);
    return piece;
}

void addEquipment(World& world)
{
    auto armoury = std::make_shared<Armoury>(world);
    stock(*armoury);
    world.share(21, [armoury] { return armoury->loginInfo(); });
    world.onGive[RewardType::EQUIP] = [armoury](auto& reward) {
        reward.contents = armoury->add(reward.code);
    };

    world.answer(21, 1, [armoury](auto&) {
        std::vector<Piece> all;
        std::ranges::transform(armoury->pieces, std::back_inserter(all),
                               std::bind_front(&Armoury::copyOf, armoury));
        return success(all);
    });
    world.answer(21, 2, std::bind_front(&Armoury::wear, armoury));
    world.answer(21, 3, [armoury](const Params& p) {
        auto& piece = armoury->find(p["equipId"]);
        // Braces evaluate from left to right, so the copy is made after takeOff and shows the
        // piece unworn and without gems.
        return success(TakeOffEquipVo{armoury->takeOff(piece), armoury->copyOf(piece)});
    });
    world.answer(21, 4, std::bind_front(&Armoury::dismantle, armoury));
    world.answer(21, 5, std::bind_front(&Armoury::enhance, armoury));
    world.answer(21, 6, std::bind_front(&Armoury::recast, armoury));
    world.answer(21, 7, std::bind_front(&Armoury::inlay, armoury));
    world.answer(21, 8, [armoury](const Params& p) {
        armoury->find(p["equipId"]).equipLock ^= true;
        return 0;
    });
    world.answer(21, 9, std::bind_front(&Armoury::synthesize, armoury));
    world.answer(21, 10, std::bind_front(&Armoury::dismount, armoury));
    world.answer(21, 11, [armoury](const Params& p) {
        auto id = p["equipId"].number<int64_t>();
        bool isOwn = std::ranges::count(armoury->pieces, id, &EquipVo::id);
        // An id that is not among the player's pieces is taken for somebody else's, and a fresh
        // 10037 with that id is shown instead of a refusal.
        return success(isOwn ? *armoury->copyOf(armoury->find(id)) : newPiece(id, 1, 10037));
    });
}

} // namespace StandIn
