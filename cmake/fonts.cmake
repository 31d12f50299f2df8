# The game's fonts are free ones of the system, under the names that mods know.

foreach(font
    vcr.ttf:jetbrains-mono/JetBrainsMono-ExtraBold.ttf
    mono.ttf:jetbrains-mono/JetBrainsMono-Medium.ttf
    pixel.otf:dotgothic16/DotGothic16-Regular.ttf)
  string(REPLACE ":" ";" font ${font})
  list(GET font 0 name)
  list(GET font 1 source)
  if(EXISTS /usr/share/fonts/truetype/${source})
    configure_file(/usr/share/fonts/truetype/${source} ${CMAKE_SOURCE_DIR}/assets/fonts/${name} COPYONLY)
  else()
    message(WARNING "The font ${source} is missing: tools/setup names its package")
  endif()
endforeach()
