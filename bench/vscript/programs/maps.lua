names = {}
for i = 0, 99 do names[i] = "name" .. i end
function run()
  local counts = {}
  local total = 0
  for i = 0, 199999 do
    local key = names[i % 100]
    counts[key] = (counts[key] ~= nil and counts[key] or 0) + 1
    local note = {time = i, lane = i % 4}
    total = total + note.lane + note.time % 2
  end
  for name, count in pairs(counts) do total = total + count end
  return total
end
