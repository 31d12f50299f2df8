// Small models in every format that 3D views read, written by the test that needs them.
#pragma once

#include <zlib.h>

#include <cstring>
#include <sstream>
#include <string>
#include <vector>

namespace models {

// A corner: its place, and its spot in the picture with u from the left and v from the top. z
// points away from the viewer.
struct Point {
  double x, y, z, u, v;
};
// A box about the origin: a square for each side, each with the whole picture.
struct Box {
  // Four for each side, 24 in all. The sides share none, because a corner of the box has another u
  // and v on each of them.
  std::vector<Point> corners;
  std::vector<int> triangles;

  explicit Box(double wide, double high, double deep) {
    const int sides[6][3] = {{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
    // x, y and z are the direction in which the side faces. For the front, 0,0,-1, up becomes
    // 0,1,0 and right 1,0,0; top and bottom take their up from z.
    for (const auto& [x, y, z] : sides) {
      const int first = static_cast<int>(corners.size());
      // As seen from outside.
      const int up[] = {0, y == 0, y}, right[] = {up[2] * y - up[1] * z, 0, up[1] * x};
      for (const int corner : {0, 1, 2, 3}) {
        const int u = corner & 1, v = corner >> 1;
        // One coordinate of a corner, as -1 or 1: the side's own direction, plus or minus right
        // and up. The first corner of the front is at -1,1,-1, which makes -1,2,-3 in a box of 2
        // by 4 by 6.
        const auto at = [&](int i, int side) { return side + right[i] * (2 * u - 1) + up[i] * (1 - 2 * v); };
        corners.push_back({at(0, x) * wide / 2, at(1, y) * high / 2, at(2, z) * deep / 2, double(u), double(v)});
      }
      // Two triangles with the diagonal from corner 1 to corner 2 in common, both running
      // clockwise as seen from outside.
      for (const int corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + corner);
    }
  }
};

// z points to the viewer here, and pictures begin at the bottom.
inline std::string obj(const Box& box, const std::string& materials) {
  std::ostringstream text;
  text << "mtllib " << materials << "\no lamp\nusemtl paper\n";
  for (const Point& p : box.corners)
    text << "v " << p.x << ' ' << p.y << ' ' << -p.z << "\nvt " << p.u << ' ' << 1 - p.v << '\n';
  for (size_t i = 0; i < box.triangles.size(); i += 3) {
    text << 'f';
    // The format counts from 1. Place and spot have the same number, since they were written in
    // pairs.
    for (const int j : {0, 1, 2}) text << ' ' << box.triangles[i + j] + 1 << '/' << box.triangles[i + j] + 1;
    text << '\n';
  }
  return text.str();
}

// A door that swings about its left edge for two seconds; the file counts in centimetres and has a lamp.
inline std::string dae(const Box& box) {
  std::ostringstream places, indices;
  // Places alone, without u and v: the door is coloured by its material and has no picture.
  for (const Point& p : box.corners) places << p.x << ' ' << p.y << ' ' << -p.z << ' ';
  for (const int corner : box.triangles) indices << corner << ' ';
  // The accessor counts points of three numbers, the array the numbers themselves: 24 and 72 for a
  // box.
  const std::string count = std::to_string(box.corners.size());
  // The parts find each other by name: the triangles' "m" is bound to "wood" in the node, and the
  // channel turns the angle of "turn" in the node "door". Renaming one means renaming its
  // counterpart. The angle goes from 0 to 90 and back in two seconds.
  return R"(<?xml version="1.0"?><COLLADA xmlns="http://www.collada.org/2005/11/COLLADASchema" version="1.4.1">
<asset><up_axis>Y_UP</up_axis></asset>
<library_effects><effect id="wood-fx"><profile_COMMON><technique sid="t"><lambert>
  <diffuse><color>0.8 0.4 0.1 1</color></diffuse></lambert></technique></profile_COMMON></effect></library_effects>
<library_materials><material id="wood" name="wood"><instance_effect url="#wood-fx"/></material></library_materials>
<library_geometries><geometry id="leaf"><mesh><source id="at"><float_array id="numbers" count=")" +
         std::to_string(box.corners.size() * 3) + "\">" + places.str() + R"(</float_array>
  <technique_common><accessor source="#numbers" count=")" +
         count + R"(" stride="3"><param name="X" type="float"/>
  <param name="Y" type="float"/><param name="Z" type="float"/></accessor></technique_common></source>
  <vertices id="v"><input semantic="POSITION" source="#at"/></vertices>
  <triangles material="m" count=")" +
         std::to_string(box.triangles.size() / 3) + R"("><input semantic="VERTEX" source="#v" offset="0"/>
  <p>)" + indices.str() +
         R"(</p></triangles></mesh></geometry></library_geometries>
<library_animations><animation id="swing"><source id="times"><float_array id="t" count="3">0 1 2</float_array>
  <technique_common><accessor source="#t" count="3"><param name="TIME" type="float"/></accessor></technique_common>
  </source>
  <source id="angles"><float_array id="a" count="3">0 90 0</float_array>
  <technique_common><accessor source="#a" count="3"><param name="ANGLE" type="float"/></accessor></technique_common>
  </source>
  <source id="ways"><Name_array id="w" count="3">LINEAR LINEAR LINEAR</Name_array>
  <technique_common><accessor source="#w" count="3"><param name="INTERPOLATION" type="name"/></accessor>
  </technique_common></source>
  <sampler id="s"><input semantic="INPUT" source="#times"/><input semantic="OUTPUT" source="#angles"/>
  <input semantic="INTERPOLATION" source="#ways"/></sampler><channel source="#s" target="door/turn.ANGLE"/>
  </animation></library_animations>
<library_visual_scenes><visual_scene id="all"><node id="door" name="door"><rotate sid="turn">0 1 0 0</rotate>
  <instance_geometry url="#leaf"><bind_material><technique_common><instance_material symbol="m" target="#wood"/>
  </technique_common></bind_material></instance_geometry></node></visual_scene></library_visual_scenes>
<scene><instance_visual_scene url="#all"/></scene></COLLADA>)";
}

// A pole of eight pieces whose upper half hangs on a second bone. z points up.
inline std::string md5mesh() {
  std::ostringstream corners, triangles, weights;
  int corner = 0, triangle = 0;
  // Nine rings of five corners, 45 in all, with 8 * 4 * 2 = 64 triangles between them. The fifth
  // corner lies on the first, so that the picture can end at u 1 where it also begins at 0.
  for (int ring = 0; ring <= 8; ++ring)
    for (int side = 0; side <= 4; ++side, ++corner) {
      const double x = side == 0 || side == 3 || side == 4 ? -30 : 30, y = side < 2 || side == 4 ? -30 : 30,
                   z = ring * 40;
      // Each corner has a single weight, and that has the corner's own number.
      corners << "\tvert " << corner << " ( " << side / 4.0 << ' ' << 1 - ring / 8.0 << " ) " << corner << " 1\n";
      // A weight's place is relative to its bone. The second bone is at 160, so ring 5, at 200, is
      // written as 40.
      weights << "\tweight " << corner << (ring > 4 ? " 1 1 ( " : " 0 1 ( ") << x << ' ' << y << ' '
              << z - (ring > 4 ? 160 : 0) << " )\n";
      // The last ring and the last corner of a ring begin no square; their corners and weights are
      // written already, and the loop still counts them.
      if (ring == 8 || side == 4) continue;
      // corner + 5 is the same side one ring higher. Together the two triangles fill the square up
      // to the next side.
      triangles << "\ttri " << triangle << ' ' << corner << ' ' << corner + 5 << ' ' << corner + 1 << "\n\ttri "
                << triangle + 1 << ' ' << corner + 1 << ' ' << corner + 5 << ' ' << corner + 6 << '\n';
      triangle += 2;
    }
  return "MD5Version 10\ncommandline \"\"\nnumJoints 2\nnumMeshes 1\n\n"
         "joints {\n\t\"low\" -1 ( 0 0 0 ) ( 0 0 0 )\n\t\"high\" 0 ( 0 0 160 ) ( 0 0 0 )\n}\n\n"
         "mesh {\n\tshader \"paper.png\"\n\tnumverts " +
         std::to_string(corner) + "\n" + corners.str() + "\tnumtris " + std::to_string(triangle) + "\n" +
         triangles.str() + "\tnumweights " + std::to_string(corner) + "\n" + weights.str() + "}\n";
}
// The upper half bows for a second, and comes back.
inline std::string md5anim() {
  // The flag 16 lets the one number of a frame replace the y of the second bone's rotation. 0.5 is
  // the sine of half the angle, so the bone turns by 60 degrees. At one frame a second, the way
  // there and back takes two.
  return "MD5Version 10\ncommandline \"\"\nnumFrames 3\nnumJoints 2\nframeRate 1\nnumAnimatedComponents 1\n"
         "\nhierarchy {\n\t\"low\" -1 0 0\n\t\"high\" 0 16 0\n}\n\nbounds {\n\t( 0 0 0 ) ( 1 1 1 )\n\t( 0 0 0 ) ( 1 1 "
         "1 )\n"
         "\t( 0 0 0 ) ( 1 1 1 )\n}\n\nbaseframe {\n\t( 0 0 0 ) ( 0 0 0 )\n\t( 0 0 160 ) ( 0 0 0 )\n}\n\n"
         "frame 0 {\n\t0\n}\n\nframe 1 {\n\t0.5\n}\n\nframe 2 {\n\t0\n}\n";
}

// Collects the bytes of a file. The methods return the object itself, so that fields can be
// chained in the order in which the format wants them.
struct Binary : std::string {
  // Writes the value as it lies in memory, so its type decides how many bytes the file gets. Where
  // the width matters, callers name the type.
  template <class T>
  Binary& add(T value) {
    append(reinterpret_cast<const char*>(&value), sizeof value);
    return *this;
  }
  // The text follows its length in two bytes, without a zero at the end.
  Binary& name(const std::string& text) {
    add<uint16_t>(static_cast<uint16_t>(text.size())) += text;
    return *this;
  }
  // With its length before it.
  Binary& part(const std::string& content) {
    add<uint32_t>(static_cast<uint32_t>(content.size())) += content;
    return *this;
  }
};

// Two "open" poses and two "shut" ones of a triangle that grows from one to the next.
inline std::string md2() {
  // A frame is six floats, a name of 16 bytes and four bytes for each of three corners, 52 in all.
  // The header is 17 numbers of four bytes, 68.
  constexpr int kFrame = 40 + 3 * 4, kStart = 68;
  // Where each part begins: spots at 68, the triangle at 80, frames at 92, and their end at 92 + 4
  // * 52 = 300. These must match the order and the sizes of what is written below.
  const int texts = kStart, triangles = texts + 3 * 4, frames = triangles + 12, end = frames + 4 * kFrame;
  Binary file;
  for (const int number :
       {0x32504449, 8, 64, 64, kFrame, 0, 3, 3, 1, 1, 4, texts, texts, triangles, frames, end, end + 4})
    file.add(number);
  for (const int number : {0, 0, 64, 0, 0, 64}) file.add<int16_t>(static_cast<int16_t>(number));
  // Three numbers of places, then three of spots.
  for (const int corner : {0, 1, 2, 0, 1, 2}) file.add<int16_t>(static_cast<int16_t>(corner));
  int pose = 0;
  for (const char* const name : {"open1", "open2", "shut1", "shut2"}) {
    const float size = 50.f * static_cast<float>(++pose);
    // The scale for the three axes, then no shift. Corners are bytes of 0 or 1, so the scale gives
    // the size: 50, 100, 150 and 200.
    for (const float number : {size, size, size, 0.f, 0.f, 0.f}) file.add(number);
    char text[16] = "";
    std::strncpy(text, name, 15);
    // Takes 16 bytes whatever the name's length; the zeros after it keep the frames equally long.
    file.append(text, 16);
    for (const auto& [x, z] : {std::pair{0, 0}, {1, 0}, {0, 1}}) {
      for (const int part : {0, x, z, 0}) file.add<uint8_t>(static_cast<uint8_t>(part));
    }
  }
  file.add(0);  // commands for old graphics cards: none
  return file;
}

// A mesh in a container that stands 100 further up; the picture is inside.
inline std::string awd(const Box& box, const std::string& picture, bool packed = false) {
  // A length of zero in four bytes, for lists that stay empty.
  const std::string none(4, '\0');
  Binary places, coordinates, indices, streams, geometry, texture, material, container, mesh, blocks, file;
  for (const Point& p : box.corners) {
    for (const double part : {p.x, p.y, p.z}) places.add(static_cast<float>(part));
    for (const double part : {p.u, p.v}) coordinates.add(static_cast<float>(part));
  }
  for (const int corner : box.triangles) indices.add(static_cast<uint16_t>(corner));
  for (const auto& [kind, content] : {std::pair{1, &places}, {2, &indices}, {3, &coordinates}})
    streams.add(static_cast<uint8_t>(kind)).add<uint8_t>(0).part(*content);
  // The length that follows covers the streams alone, without the empty lists before and after
  // them.
  geometry.name("cube").add<uint16_t>(1) += none;
  geometry.add(static_cast<uint32_t>(streams.size())) += none + streams + none + none;
  texture.name("skin").add<uint8_t>(1).part(picture) += none + none;
  Binary skin;
  // Points to the texture by the number of its block, 7, as the mesh does with geometry 1 and
  // material 8.
  skin.add<uint16_t>(2).part(Binary().add<uint32_t>(7));
  material.name("shiny").add<uint8_t>(2).add<uint8_t>(0).part(skin) += none;
  // Twelve floats: three axes of length 1, so nothing is turned or scaled, and then the position
  // with its y.
  const auto node = [](Binary& to, uint32_t parent, float up, const char* name) {
    to.add(parent);
    for (const float part : {1.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 1.f, 0.f, up, 0.f}) to.add(part);
    to.name(name);
  };
  node(container, 0, 100, "shelf");
  container += none + none;
  // Its parent is block 4, the container, so the mesh stands at 0 + 100.
  node(mesh, 4, 0, "cube");
  mesh.add<uint32_t>(1).add<uint16_t>(1).add<uint32_t>(8) += none + none;
  const auto block = [&](uint32_t id, uint8_t type, const std::string& content) {
    blocks.add(id).add<uint8_t>(0).add(type).add<uint8_t>(0).part(content);
  };
  block(1, 1, geometry);
  // A kind that readers have to pass over by means of its length, to find the blocks after it.
  block(2, 200, "of no interest");
  block(7, 82, texture);
  block(8, 81, material);
  block(4, 22, container);
  block(5, 23, mesh);
  if (packed) {
    // compressBound gives the most that packing can need; compress then sets size to what it used,
    // and the rest is cut off.
    uLongf size = compressBound(blocks.size());
    std::string smaller(size, '\0');
    compress(reinterpret_cast<Bytef*>(smaller.data()), &size, reinterpret_cast<const Bytef*>(blocks.data()),
             blocks.size());
    smaller.resize(size);
    blocks.assign(smaller);
  }
  file += "AWD";
  // The header stays unpacked and tells whether the blocks are packed. The length is that of the
  // bytes which follow, so it is taken after packing.
  file.add<uint8_t>(2).add<uint8_t>(0).add<uint16_t>(0).add(static_cast<uint8_t>(packed)).part(blocks);
  return file;
}

}  // namespace models
