#pragma once

namespace homeproto {
class home_flower_info_t;
}

namespace NC_Harvest_Flower {

// Tells the flower house what the server says of one of the player's own flowers.
void takeHomeFlower(const homeproto::home_flower_info_t& flower, int usedFood = 0);

}  // namespace NC_Harvest_Flower
