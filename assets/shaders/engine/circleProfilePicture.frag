#pragma header

// A picture of somebody, as a disc.
void main()
{
	float reach = length(openfl_TextureCoordv - 0.5) * 2.0;
	float edge = fwidth(reach);
	gl_FragColor = flixel_texture2D(bitmap, openfl_TextureCoordv) * (1.0 - smoothstep(1.0 - 1.5 * edge, 1.0, reach));
}
