function counter()
  local n = 0
  return function(by)
    n = n + by
    return n
  end
end
function run()
  local total = 0
  for i = 0, 1999 do
    local count = counter()
    for j = 0, 99 do total = total + count(j) % 3 end
  end
  return total
end
