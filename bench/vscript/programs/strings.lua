function run()
  local length = 0
  for i = 0, 1999 do
    local text = ""
    for j = 0, 49 do text = text .. "note" .. j .. "," end
    local parts = {}
    for part in string.gmatch(text .. ",", "([^,]*),") do parts[#parts + 1] = part end
    length = length + #text + #parts
  end
  return length
end
