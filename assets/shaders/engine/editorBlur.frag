#pragma header

// Points on a spiral. Smoothing makes each of them the mean of four pixels, so that few are enough.
const int POINTS = 32;
const float RADIUS = 9.0;

void main()
{
	vec2 pixel = 1.0 / openfl_TextureSize;
	// Beyond the edges of the view there is nothing, which would darken them.
	vec2 first = (_camSize.xy + 0.5) * pixel;
	vec2 last = (_camSize.xy + _camSize.zw - 0.5) * pixel;
	vec4 sum = vec4(0.0);
	float weights = 0.0;
	for (int i = 0; i < POINTS; i++)
	{
		float reach = (float(i) + 0.5) / float(POINTS);
		float turn = float(i) * 2.399963;
		float weight = exp(-2.0 * reach);
		vec2 place = openfl_TextureCoordv + vec2(cos(turn), sin(turn)) * sqrt(reach) * RADIUS * pixel;
		sum += texture2D(bitmap, clamp(place, first, last)) * weight;
		weights += weight;
	}
	gl_FragColor = sum / weights * openfl_Alphav;
}
