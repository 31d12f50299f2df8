-- An empty game that ends with its first frame.
function love.draw()
  love.event.quit()
end
