#pragma header

uniform sampler2D noiseTexture;
uniform vec2 noiseTextureSize;

// Frosted glass: few points, which noise turns from pixel to pixel.
const int POINTS = 5;
const float RADIUS = 6.0;

void main()
{
	vec2 pixel = 1.0 / openfl_TextureSize;
	vec2 first = (_camSize.xy + 0.5) * pixel;
	vec2 last = (_camSize.xy + _camSize.zw - 0.5) * pixel;
	float start = texture2D(noiseTexture, openfl_TextureCoordv * openfl_TextureSize / noiseTextureSize).r * 6.283185;
	vec4 sum = vec4(0.0);
	for (int i = 0; i < POINTS; i++)
	{
		float turn = start + float(i) * 2.399963;
		float reach = sqrt((float(i) + 0.5) / float(POINTS)) * RADIUS;
		sum += texture2D(bitmap, clamp(openfl_TextureCoordv + vec2(cos(turn), sin(turn)) * reach * pixel, first, last));
	}
	gl_FragColor = sum / float(POINTS) * openfl_Alphav;
}
