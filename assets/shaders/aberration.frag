#pragma header

// How far red and blue drift apart at the picture's edges, as a share of its size.
uniform float amount;

void main() {
  vec2 away = (openfl_TextureCoordv - 0.5) * amount;
  vec4 color = flixel_texture2D(bitmap, openfl_TextureCoordv);
  color.r = flixel_texture2D(bitmap, openfl_TextureCoordv - away).r;
  color.b = flixel_texture2D(bitmap, openfl_TextureCoordv + away).b;
  gl_FragColor = color;
}
