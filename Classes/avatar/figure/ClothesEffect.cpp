#include "Classes/avatar/figure/ClothesEffect.h"

#include "Classes/core/util/Text.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/io/Xml.h"

static Point readPair(std::string_view text) {
    std::vector<std::string> parts = split(text, ",");
    parts.resize(2);
    return {static_cast<float>(String(parts[0]).doubleValue()), static_cast<float>(String(parts[1]).doubleValue())};
}

std::optional<ClothesEffect> readClothesEffect(std::string_view specification) {
    std::vector<std::string> fields = split(specification, "/");
    fields.resize(6);
    bool front = fields[0] == "qianjing_armature";
    if (!front && fields[0] != "houjing_armature") return std::nullopt;
    Point scale = readPair(fields[3]), turn = readPair(fields[4]);
    return ClothesEffect{
        .front = front,
        .armature = fields[1],
        .file = format("spineClothesEffect/%s/%s/%s.ExportJson", fields[0], fields[1], fields[1]),
        .position = readPair(fields[2]),
        .scaleX = scale.x,
        .scaleY = scale.y,
        .rotation = turn.x,
        .follow = static_cast<int>(turn.y),
        .bone = fields[5],
    };
}

std::vector<ClothesEffect> readClothesEffects() {
    std::vector<ClothesEffect> effects;
    XmlTable table("table/spineClothesEffect.xml");
    for (XmlRow row : table.root())
        for (const auto& specification : split(row.text("eff"), ";")) {
            if (specification.empty()) continue;
            if (auto effect = readClothesEffect(specification)) {
                effect->cloth = row.number("id");
                effects.push_back(std::move(*effect));
            } else {
                logLine("An effect of cloth %d lies in no layer: %s", row.number("id"), specification);
            }
        }
    return effects;
}
