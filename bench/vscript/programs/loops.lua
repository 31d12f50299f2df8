function run()
  local sum = 0
  for i = 0, 999 do
    for j = 0, 999 do
      sum = sum + (i * j) % 7
      if sum > 1000000 then sum = sum - 1000000 end
    end
  end
  return sum
end
