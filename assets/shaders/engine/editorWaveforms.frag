#pragma header

// A value for each row of pixels of the grid, from the song's start: three to a pixel, red, green, blue.
uniform sampler2D waveformTexture;
uniform vec2 waveformSize;

uniform vec2 textureRes;      // of what is drawn, in rows
uniform float pixelOffset;    // the first of them
uniform float playerPosition; // the one that is heard
uniform bool lowDetail;

const vec3 COMING = vec3(0.345, 0.690, 0.651);
const vec3 HEARD = vec3(0.180, 0.380, 0.420);
const int MOST_ROWS = 10; // to a pixel of the screen, zoomed out

float loudness(float row)
{
	float pixel = floor(row / 3.0);
	float channel = row - pixel * 3.0;
	float line = floor((pixel + 0.5) / waveformSize.x);
	vec3 three = texture2D(waveformTexture, (vec2(pixel - line * waveformSize.x, line) + 0.5) / waveformSize).rgb;
	return channel < 0.5 ? three.r : channel < 1.5 ? three.g : three.b;
}

void main()
{
	float place = pixelOffset + openfl_TextureCoordv.y * textureRes.y;
	float rows = clamp(ceil(fwidth(place) - 0.01), 1.0, float(MOST_ROWS));
	if (lowDetail)
	{
		place = floor(place / 8.0) * 8.0 + 4.0;
		rows = 1.0;
	}
	float loud = 0.0;
	for (int i = 0; i < MOST_ROWS; i++)
	{
		if (float(i) >= rows) break;
		loud = max(loud, loudness(floor(place) + float(i)));
	}
	float reach = abs(openfl_TextureCoordv.x - 0.5) * 2.0;
	float soft = fwidth(openfl_TextureCoordv.x) * 2.0;
	float inside = 1.0 - smoothstep(loud - soft, loud + soft, reach);
	inside *= step(0.004, loud);
	vec3 color = place < playerPosition ? HEARD : COMING;
	float alpha = inside * 0.6 * openfl_Alphav;
	gl_FragColor = vec4(color * alpha, alpha);
}
