function run()
  local found = 0
  for round = 0, 19 do
    local items = {}
    for i = 0, 4999 do items[#items + 1] = (i * 7919) % 5003 end
    table.sort(items, function(a, b) return a < b end)
    local sum = 0
    for _, item in ipairs(items) do sum = sum + item end
    for i = 2, #items do if items[i] - items[i - 1] > 1 then found = found + 1 end end
    found = found + sum % 10
  end
  return found
end
