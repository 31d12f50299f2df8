# Copies free fonts of the system to the names that the game and mods use.

foreach(font
    fonts/vcr.ttf:jetbrains-mono/JetBrainsMono-ExtraBold.ttf
    fonts/narrow.ttf:roboto/unhinted/RobotoCondensed-Bold.ttf
    fonts/mono.ttf:jetbrains-mono/JetBrainsMono-Medium.ttf
    fonts/pixel.otf:dotgothic16/DotGothic16-Regular.ttf
    flixel/fonts/nokiafc22.ttf:dotgothic16/DotGothic16-Regular.ttf
    flixel/fonts/monsterrat.ttf:jetbrains-mono/JetBrainsMono-Medium.ttf)
  string(REPLACE ":" ";" font ${font})
  list(GET font 0 name)
  list(GET font 1 source)
  if(EXISTS /usr/share/fonts/truetype/${source})
    configure_file(/usr/share/fonts/truetype/${source} ${CMAKE_SOURCE_DIR}/assets/${name} COPYONLY)
  else()
    message(WARNING "The font ${source} is missing: tools/setup names its package")
  endif()
endforeach()
