#pragma header

uniform float hue;

// All shades of a hue: more colour to the right, more light to the top.
void main()
{
	vec3 pure = clamp(abs(mod(hue * 6.0 + vec3(0.0, 4.0, 2.0), 6.0) - 3.0) - 1.0, 0.0, 1.0);
	vec3 shade = mix(vec3(1.0), pure, openfl_TextureCoordv.x) * (1.0 - openfl_TextureCoordv.y);
	gl_FragColor = vec4(shade, 1.0) * flixel_texture2D(bitmap, openfl_TextureCoordv).a;
}
