sprites = {}
for i = 0, 999 do sprites[i + 1] = {x = i, y = 0, alpha = 1, ID = i, velocity = {x = 100 + i % 50, y = 0}} end
time = 0
function update(elapsed)
  time = time + elapsed
  for _, sprite in ipairs(sprites) do
    sprite.x = sprite.x + sprite.velocity.x * elapsed
    sprite.y = 300 + math.sin(time + sprite.ID) * 50
    if sprite.x > 1280 then
      sprite.x = sprite.x - 1280
      sprite.alpha = 1
    end
    sprite.alpha = sprite.alpha * 0.999
  end
end
function run()
  for frame = 0, 59 do update(1 / 60) end
  local sum = 0
  for _, sprite in ipairs(sprites) do sum = sum + sprite.y end
  return math.floor(sum)
end
