Ball = {}
Ball.__index = Ball
function Ball.new(start)
  return setmetatable({x = start, speed = 1}, Ball)
end
function Ball:step(elapsed)
  self.x = self.x + self.speed * elapsed
  if self.x > 100 then self.speed = -1 end
  if self.x < 0 then self.speed = 1 end
end
function Ball:place() return self.x end
balls = {}
for i = 0, 99 do balls[i + 1] = Ball.new(i) end
function run()
  for frame = 0, 999 do
    for _, ball in ipairs(balls) do ball:step(0.5) end
  end
  local sum = 0
  for _, ball in ipairs(balls) do sum = sum + ball:place() end
  return sum
end
