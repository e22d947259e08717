#pragma once

// Adds the furniture of a room of "table/hut.xml" to the room that is about to be built, which takes its size. False
// when the table has no such room.
bool addHutFurniture(int hutId);
