// The schemas against bytes that were worked out by hand, and against protobuf's own reader.
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <memory>

using google::protobuf::DescriptorPool;
using google::protobuf::FileDescriptor;
using google::protobuf::FileDescriptorProto;
using google::protobuf::Message;
using google::protobuf::MessageFactory;
using google::protobuf::TextFormat;

namespace {

// One row of the registration check: a schema looked up by its file name, with the expected size
// of its descriptor where there is one.
struct Schema {
    const char* file;
    // Size in bytes of the schema's serialized FileDescriptorProto. With 0 the row still demands
    // that the schema is registered and skips just the size comparison.
    std::size_t descriptorSize;  // 0: not known
};

struct Wire {
    const char* message;
    // Protobuf text format, with enum values given by name. Backslashes for binary content are
    // doubled so that the text parser, not the C++ compiler, decodes the escape; a real zero byte
    // here would end the C string early.
    const char* text;
    // Expected encoding in the exact layout hex() produces: upper-case pairs separated by single
    // spaces.
    const char* bytes;
};

// The loop variable must be unsigned: where plain char is signed, 0xFF would widen to a negative
// int and print as FFFFFFFF. Four chars hold the longest piece, a space, two digits and the
// terminator. Empty input gives an empty string.
std::string hex(const std::string& bytes) {
    std::string result;
    for (unsigned char byte : bytes) {
        char digits[4];
        std::snprintf(digits, sizeof digits, result.empty() ? "%02X" : " %02X", byte);
        result += digits;
    }
    return result;
}

}  // namespace

// Nothing refers to most of the schemas; they have to be linked and registered all the same.
TEST(Protocol, AllSchemasRegisterAtLoad) {
    const Schema schemas[] = {
        {"cache.data.proto", 154},   {"cache.proto", 4462},        {"data.proto", 837},    {"home.proto", 5380},
        {"player.proto", 1551},      {"dbproto.data.proto", 1973}, {"reload.proto", 85},   {"dbproto.db.proto", 5185},
        {"switchproto.proto", 2625}, {"third.proto", 135},         {"homeproxy.proto", 0}, {"loginproto.proto", 0},
        {"online.proto", 0},         {"scene.proto", 0},           {"share.proto", 0},     {"sharedata.proto", 0},
    };
    for (const auto& schema : schemas) {
        SCOPED_TRACE(schema.file);
        // The generated pool knows a file only if its generated code was linked in and its static
        // registration ran, so a null result means the schema was dropped from the binary.
        const FileDescriptor* file = DescriptorPool::generated_pool()->FindFileByName(schema.file);
        ASSERT_TRUE(file);
        FileDescriptorProto copy;
        file->CopyTo(&copy);
        if (schema.descriptorSize) {
            // Adding a field or lengthening a name changes this size, but an edit that keeps the
            // length, such as renumbering field 1 to 2, goes unnoticed.
            EXPECT_EQ(copy.ByteSizeLong(), schema.descriptorSize);
        }
    }
}

TEST(Protocol, MessagesHaveTheirBytesOnTheWire) {
    // A key is the field number shifted left by three, plus the wire type: 08 is field 1 as a
    // varint, 12 is field 2 with a length. Varints carry seven bits per byte, lowest first, so 300
    // becomes AC 02 (44 + 2 * 128). Negative numbers are extended to 64 bits and take ten bytes.
    // Fields explicitly set to 0 or "" are still written, and repeated numbers get a key each.
    const Wire cases[] = {
        {"onlineproto.common_data_info_t", "data_key:1 data_value:0", "08 01 10 00"},
        {"onlineproto.common_data_info_t", "data_key:70000025 data_value:0", "08 99 BB B0 21 10 00"},
        {"onlineproto.cleanout_items_t", "cleanout_num:1", "08 01"},
        {"onlineproto.competitor_info_t", "nick:\"\" userid:1", "0A 00 10 01"},
        {"onlineproto.cs_deal_req_join_cp", "deal_type:ACCEPT_ADD_CP", "10 00"},
        {"onlineproto.sc_notify_cp_update_cpintimacy", "inr_intimacy:0 task_id:0 update_time:0", "08 00 10 00 18 00"},
        {"onlineproto.cs_get_common_rank_list", "type:RANK_COLLECT_DEGREE start:0 end:49 sub_type:0",
         "08 04 10 00 18 31 20 00"},
        {"onlineproto.sc_sync_player_common_data", "userid:7 data_list{}", "08 07 12 00"},
        {"onlineproto.cs_give_flower", "userid:100000", "08 A0 8D 06"},
        {"onlineproto.cs_get_reward_npc_love", "npc_id:3 item_id:2", "08 03 10 02"},
        {"onlineproto.cs_sign_up", "type:GET_ACCUMULATION_REWARD", "10 01"},
        {"onlineproto.sc_rand_courtyard", "uiserid:300", "08 AC 02"},
        {"onlineproto.cs_player_set_label", "label_id:3 label_id:7", "08 03 08 07"},
        {"onlineproto.cs_search_user_encounter_info", "type:SEARCH_BY_USERID userid:10001", "08 00 10 91 4E"},
        {"onlineproto.cs_search_user_encounter_info", "type:SEARCH_BY_NICK nick:\"abc\"", "08 01 1A 03 61 62 63"},
        {"onlineproto.sc_get_free_item", "index:2 item_list{}", "08 02 12 00"},
        {"onlineproto.linked_game_req_info", "target_id:5 game_id:1 game_id:2", "08 05 10 01 10 02"},
        {"onlineproto.proxy_ack_info", "ack_infos{game_id:3}", "0A 02 08 03"},
        {"onlineproto.sc_get_power_daily", "add_power:300", "10 AC 02"},
        {"onlineproto.cs_get_pay_reward", "reward_type:2 extra:0", "08 02 10 00"},
        {"onlineproto.cs_buy_recommend", "big_level_id:3 level_id:2 index:0 level_type:1", "08 03 10 02 18 00 20 01"},
        {"onlineproto.cs_tower_npc_challenge", "floor_id:0 show_id:0 npc_id:0 cloths_id:3 cloths_id:300",
         "08 00 10 00 18 00 20 03 20 AC 02"},
        {"onlineproto.cs_tower_cleanout", "clean_times:10 floor_id:2", "08 0A 10 02"},
        {"onlineproto.sc_get_friend_offline_message_list", "offline_friend_list:1 offline_friend_list:300",
         "08 01 08 AC 02"},
        {"onlineproto.sc_get_maiden_wish_list", "maiden_wish_list{userid:1 nick:\"\" wish_word_id:2 wish_item_id:3}",
         "0A 08 08 01 12 00 18 02 20 03"},
        {"homeproto.cs_home_enter", "userid:5 roomid:1 passwd:0", "08 05 10 01 18 00"},
        {"homeproto.cs_courtyard_plant", "pot:2 seed_id:5", "08 02 10 05"},
        {"homeproto.cs_courtyard_wish", "pot:2 seed_id:5 limit:0", "08 02 10 05 18 00"},
        {"dbproto.db_cs_create_role", "nick:\"abc\" sex:1", "0A 03 61 62 63 10 01"},
        {"dbproto.db_cs_change_money", "money:-5", "08 FB FF FF FF FF FF FF FF FF 01"},
        {"dbproto.kf_cs_change_money", "money_type:2 money_value:150", "08 02 10 96 01"},
        {"dbproto.db_cs_update_skill", "info{id:7}", "0A 02 08 07"},
        {"dbproto.db_sc_get_user_simple_info", "extra_data:300", "20 AC 02"},
        {"switchproto.sw_sc_get_server_list",
         "online_list{onlineid:7 onlineip:\"\" onlineport:8000 user_num:0 domain:1}",
         "0A 0B 08 07 12 00 18 C0 3E 20 00 28 01"},
        {"switchproto.sw_cs_relay_req_add_friend", "recv_id:5 pkg:\"\\000\\377\"", "08 05 12 02 00 FF"},
        {"switchproto.sw_kf_cs_frozen_userid", "dur:-1", "10 FF FF FF FF FF FF FF FF FF 01"},
        {"reloadproto.mcast_reload_conf", "conf_name:\"\" serverid:0", "0A 00 10 00"},
        {"shareproto.simple_comment_info", "userid:1 comment:\"a\"", "08 01 22 01 61"},
        {"loginproto.cs_create_role", "sex:1 nick:\"\" server_id:1", "08 01 12 00 20 01"},
    };
    for (const auto& wire : cases) {
        SCOPED_TRACE(wire.message);
        const auto* type = DescriptorPool::generated_pool()->FindMessageTypeByName(wire.message);
        // A fatal assertion leaves the whole test, so the rows after an unknown message name are
        // not run.
        ASSERT_TRUE(type);
        // The factory keeps ownership of the prototype; New() returns a separate mutable message
        // that the caller must delete.
        std::unique_ptr<Message> message(MessageFactory::generated_factory()->GetPrototype(type)->New());
        TextFormat::Parser parser;
        // Some rows set only the fields of interest. Without this, a missing required field would
        // fail the parse, and the partial variants below skip the same check when writing and
        // reading.
        parser.AllowPartialMessage(true);
        ASSERT_TRUE(parser.ParseFromString(wire.text, message.get()));

        std::string bytes = message->SerializePartialAsString();
        EXPECT_EQ(hex(bytes), wire.bytes);

        std::unique_ptr<Message> read(message->New());
        ASSERT_TRUE(read->ParsePartialFromString(bytes));
        // The text form shows which fields are set as well as their values, so a zero that was
        // sent but lost in reading would make the two differ.
        EXPECT_EQ(read->DebugString(), message->DebugString());
    }
}
