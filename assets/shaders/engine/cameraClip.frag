#pragma header

// In the pixels of the camera: what is outside of x, y, width and height isn't shown.
uniform vec4 clipRect;
uniform vec2 cameraSize;

void main()
{
	vec2 place = getCamPos(openfl_TextureCoordv) * cameraSize - clipRect.xy;
	bool inside = place.x >= 0.0 && place.y >= 0.0 && place.x < clipRect.z && place.y < clipRect.w;
	gl_FragColor = inside ? flixel_texture2D(bitmap, openfl_TextureCoordv) : vec4(0.0);
}
