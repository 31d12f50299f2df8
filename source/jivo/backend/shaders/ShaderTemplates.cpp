#include "jivo/backend/shaders/ShaderTemplates.h"

namespace jivo::backend::shaders {

// flixel_texture2D() divides out alpha before the colour transform, since offsets must apply to
// straight colours, and multiplies it back afterwards. getCamPos() maps a texture coordinate into
// the _camSize rectangle, and camToOg() is its inverse. With a texture 200 wide and _camSize x =
// 50, z = 100, the coordinate 0.625 becomes (0.625 - 0.25) / 0.5 = 0.75. A zero width or height
// would divide by zero.
const String ShaderTemplates::fragHeader = R"(varying float openfl_Alphav;
varying vec4 openfl_ColorMultiplierv;
varying vec4 openfl_ColorOffsetv;
varying vec2 openfl_TextureCoordv;

uniform bool openfl_HasColorTransform;
uniform vec2 openfl_TextureSize;
uniform sampler2D bitmap;

uniform bool hasTransform;
uniform bool hasColorTransform;

vec4 flixel_texture2D(sampler2D bitmap, vec2 coord)
{
	vec4 color = texture2D(bitmap, coord);
	if (!hasTransform)
	{
		return color;
	}

	if (color.a == 0.0)
	{
		return vec4(0.0, 0.0, 0.0, 0.0);
	}

	if (!hasColorTransform)
	{
		return color * openfl_Alphav;
	}

	color = vec4(color.rgb / color.a, color.a);

	mat4 colorMultiplier = mat4(0);
	colorMultiplier[0][0] = openfl_ColorMultiplierv.x;
	colorMultiplier[1][1] = openfl_ColorMultiplierv.y;
	colorMultiplier[2][2] = openfl_ColorMultiplierv.z;
	colorMultiplier[3][3] = openfl_ColorMultiplierv.w;

	color = clamp(openfl_ColorOffsetv + (color * colorMultiplier), 0.0, 1.0);

	if (color.a > 0.0)
	{
		return vec4(color.rgb * color.a * openfl_Alphav, color.a * openfl_Alphav);
	}
	return vec4(0.0, 0.0, 0.0, 0.0);
}

uniform vec4 _camSize;

float map(float value, float min1, float max1, float min2, float max2)
{
	return min2 + (value - min1) * (max2 - min2) / (max1 - min1);
}

vec2 getCamPos(vec2 pos)
{
	vec4 size = _camSize / vec4(openfl_TextureSize, openfl_TextureSize);
	return vec2(map(pos.x, size.x, size.x + size.z, 0.0, 1.0), map(pos.y, size.y, size.y + size.w, 0.0, 1.0));
}

vec2 camToOg(vec2 pos)
{
	vec4 size = _camSize / vec4(openfl_TextureSize, openfl_TextureSize);
	return vec2(map(pos.x, 0.0, 1.0, size.x, size.x + size.z), map(pos.y, 0.0, 1.0, size.y, size.y + size.w));
}

vec4 textureCam(sampler2D bitmap, vec2 pos)
{
	return flixel_texture2D(bitmap, camToOg(pos));
})"_s;

// These are bare statements, so the marker belongs inside a function. They declare "color" in that
// scope, where a source can't declare it again. Unlike flixel_texture2D(), the alpha multiplier is
// fixed at 1 here.
const String ShaderTemplates::fragBody = R"(vec4 color = texture2D(bitmap, openfl_TextureCoordv);

if (color.a == 0.0)
{
	gl_FragColor = vec4(0.0, 0.0, 0.0, 0.0);
}
else if (openfl_HasColorTransform)
{
	color = vec4(color.rgb / color.a, color.a);

	mat4 colorMultiplier = mat4(0);
	colorMultiplier[0][0] = openfl_ColorMultiplierv.x;
	colorMultiplier[1][1] = openfl_ColorMultiplierv.y;
	colorMultiplier[2][2] = openfl_ColorMultiplierv.z;
	colorMultiplier[3][3] = 1.0; // openfl_ColorMultiplierv.w;

	color = clamp(openfl_ColorOffsetv + (color * colorMultiplier), 0.0, 1.0);

	if (color.a > 0.0)
	{
		gl_FragColor = vec4(color.rgb * color.a * openfl_Alphav, color.a * openfl_Alphav);
	}
	else
	{
		gl_FragColor = vec4(0.0, 0.0, 0.0, 0.0);
	}
}
else
{
	gl_FragColor = color * openfl_Alphav;
})"_s;

const String ShaderTemplates::vertHeader = R"(attribute float openfl_Alpha;
attribute vec4 openfl_ColorMultiplier;
attribute vec4 openfl_ColorOffset;
attribute vec4 openfl_Position;
attribute vec2 openfl_TextureCoord;

varying float openfl_Alphav;
varying vec4 openfl_ColorMultiplierv;
varying vec4 openfl_ColorOffsetv;
varying vec2 openfl_TextureCoordv;

uniform mat4 openfl_Matrix;
uniform bool openfl_HasColorTransform;
uniform vec2 openfl_TextureSize;)"_s;

// Offsets arrive on a 0 to 255 scale and are added to colours from 0 to 1, so 51 becomes 0.2.
// Without a transform both colour varyings stay unwritten, and fragBody doesn't read them.
const String ShaderTemplates::vertBody = R"(openfl_Alphav = openfl_Alpha;
openfl_TextureCoordv = openfl_TextureCoord;

if (openfl_HasColorTransform)
{
	openfl_ColorMultiplierv = openfl_ColorMultiplier;
	openfl_ColorOffsetv = openfl_ColorOffset / 255.0;
}

gl_Position = openfl_Matrix * openfl_Position;)"_s;

// The lines after the body marker override what the body wrote, so they must stay below it. Alpha
// values multiply, 0.5 and 0.5 giving 0.25, while colorOffset and colorMultiplier replace the
// openfl values.
const String ShaderTemplates::defaultVertexSource = R"(#pragma header

attribute float alpha;
attribute vec4 colorMultiplier;
attribute vec4 colorOffset;
uniform bool hasColorTransform;

void main(void)
{
	#pragma body

	openfl_Alphav = openfl_Alpha * alpha;

	if (hasColorTransform)
	{
		openfl_ColorOffsetv = colorOffset / 255.0;
		openfl_ColorMultiplierv = colorMultiplier;
	}
})"_s;

// Has no body marker: flixel_texture2D() does the tinting, and returns the plain texel unless
// hasTransform is set.
const String ShaderTemplates::defaultFragmentSource = R"(#pragma header

void main(void)
{
	gl_FragColor = flixel_texture2D(bitmap, openfl_TextureCoordv);
})"_s;

}  // namespace jivo::backend::shaders
