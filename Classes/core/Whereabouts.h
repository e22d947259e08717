#pragma once

// The tags by which scenes, and the guide that may lie over any of them, are known to the floors below them.
constexpr int kLoginSceneTag = 2, kHubSceneTag = 3, kRoomSceneTag = 4;
constexpr int kHubTag = 106, kFittingRoomTag = 108;
constexpr int kRoomDisplayTag = 103;  // the controls over a home or a room of the story
constexpr int kHousekeeperCardTag = 530;
constexpr int kGuideOverlayTag = 999;

enum class Whereabouts {
    Elsewhere,  // no scene, or one of its own: login, fitting room, a duel …
    Hub,
    Home,  // anybody's
    NpcRoom,
    Story,
    Arena,
    Town,
    Courtyard,
};

// By the running scene: what MyTools knows of the place stays set in the hub.
Whereabouts whereIsThePlayer();
bool isInRoomScene();  // whatever its kind
