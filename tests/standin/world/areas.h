#pragma once

/// The areas of the stand-in's game, in the order in which they are set up.
// clang-format off
#define EACH_AREA(AREA) \
    AREA(addPlayer) \
    AREA(addFight) \
    AREA(addModes) \
    AREA(addSkills) \
    AREA(addTraining) \
    AREA(addCards) \
    AREA(addPets) \
    AREA(addWelfare) \
    AREA(addActivities) \
    AREA(addSect) \
    AREA(addPartners) \
    AREA(addAccount) \
    AREA(addItems) \
    AREA(addEquipment) \
    AREA(addArmor) \
    AREA(addFashion) \
    AREA(addProfiles) \
    AREA(addChat) \
    AREA(addMail) \
    AREA(addFriends) \
    AREA(addAchievements) \
    AREA(addRankings) \
    AREA(addShop) \
    /* new ones go above */
// clang-format on
