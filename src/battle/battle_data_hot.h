#pragma once
#include "app/hot/ref_type.h"
#include "battle/battle_data_base.h"

namespace TQ {

/// The progress of a battle whose kind a class of the hot-fix assembly writes. That class names the
/// file, and reads and writes its own part of it:
///
///     methods = {{"OnWriter", function(self, file) file:WriteInt32(self.wave) end},
///                {"OnReader", function(self, file) self.wave = file:ReadInt32() end},
///                {"isCanSave", function(self) return true end}, {"Create", ...}}
class BattleDataHot : public BattleDataBase {
public:
    explicit BattleDataHot(const std::string& typeName);

    bool isCanSave() const override;
    Shared<BattleBase> Create() override;
    std::string GetFileSuffix() const override;

    const qel::RefType refType;

protected:
    void OnReader(BinaryReader& reader) override;
    void OnWriter(BinaryWriter& writer) const override;

    REFLECT_DERIVED(BattleDataHot, BattleDataBase, refType)
};

} // namespace TQ
