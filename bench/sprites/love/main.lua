-- The scene of ../Scene.h as a LÖVE user would write it: one love.graphics.draw for every sprite
-- (LÖVE batches them automatically).
local width, height, count, cell, atlasSize = 1280, 720, 10000, 4, 64
local frames, warmUp, picture = 200, 30, nil
local sprites, atlas = {}, nil

local ffi = require("ffi")
ffi.cdef([[
  void glFinish(void);
  typedef struct { long seconds, nanoseconds; } Time;
  int clock_gettime(int clock, Time* time);
]])
local gl = ffi.load("libGL.so.1")
local time = ffi.new("Time")
local function worked()  -- CPU time of this thread in milliseconds, as in ../Scene.h
  ffi.C.clock_gettime(3, time)
  return tonumber(time.seconds) * 1000 + tonumber(time.nanoseconds) / 1e6
end

local seed = 42
local function random()
  seed = seed * 16807 % 2147483647
  return seed / 2147483647
end

function love.load(arguments)
  frames, picture = tonumber(arguments[1]) or frames, arguments[2]
  love.graphics.setDefaultFilter("nearest", "nearest")
  local data = love.image.newImageData(atlasSize, atlasSize)
  data:mapPixel(function(x, y)
    local light = (x % cell + y % cell) % 2 == 1 and 255 or 160
    return (127 + x * 2) / 255, (127 + y * 2) / 255, light / 255, 1
  end)
  atlas = love.graphics.newImage(data)
  for i = 1, count do
    local s = {}
    s.x, s.y = random() * width, random() * height
    s.vx, s.vy = random() * 4 - 2, random() * 4 - 2
    s.angle, s.spin = random() * 6.28, random() * 0.2 - 0.1
    local x, y = math.floor(random() * 16) * cell, math.floor(random() * 16) * cell
    s.quad = love.graphics.newQuad(x, y, cell, cell, atlasSize, atlasSize)
    s.r, s.g, s.b, s.a = random(), random(), random(), 0.5 + random() * 0.5
    sprites[i] = s
  end
end

function love.update()
  for i = 1, count do
    local s = sprites[i]
    s.x, s.y, s.angle = s.x + s.vx, s.y + s.vy, s.angle + s.spin
    if s.x < 0 or s.x > width then s.vx = -s.vx end
    if s.y < 0 or s.y > height then s.vy = -s.vy end
  end
end

function love.draw()
  for i = 1, count do
    local s = sprites[i]
    love.graphics.setColor(s.r, s.g, s.b, s.a)
    love.graphics.draw(atlas, s.quad, s.x, s.y, s.angle, 1, 1, 2, 2)
  end
end

-- LÖVE's default loop, but without its sleep of a millisecond per frame, and with the measurement.
function love.run()
  love.load(love.arg.parseGameArguments(arg))
  local frame, times, began = 0, {}, worked()
  return function()
    love.event.pump()
    for _ in love.event.poll() do end
    love.update()
    love.graphics.origin()
    love.graphics.clear(0, 0, 0, 0)
    love.draw()
    frame = frame + 1
    local last, shot = frame == frames + warmUp, nil
    if last and picture then
      love.graphics.captureScreenshot(function(data) shot = data end)
    end
    love.graphics.present()
    gl.glFinish()
    local now = worked()
    if frame > warmUp then times[#times + 1] = now - began end
    began = now
    if not last then return end
    table.sort(times)
    print(string.format("%.3f", times[math.floor(#times / 10) + 1]))
    if shot then
      local file = assert(io.open(picture, "wb"))
      file:write(shot:getString())
      file:close()
    end
    return 0
  end
end
