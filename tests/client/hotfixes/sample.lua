-- A hot fix that does a little of everything.
local raids = {} -- rows of a table of its own

local function replacement(name, body)
  return {name, body, static = true, attributes = {{"qel.ReplaceFunction"}}}
end

-- A type whose objects keep what the client hands over as `owner`. Of the steps that it tells them,
-- those without a method do nothing.
local function follower(name, class, steps, methods)
  local known = {}
  for _, method in ipairs(methods) do known[method[1]] = true end
  for step in steps:gmatch("%a+") do
    if not known[step] then methods[#methods + 1] = {step, function() end} end
  end
  return {name = name, fields = {{"owner"}}, methods = methods,
          constructors = {{class, function(self, owner) self.owner = owner end}}}
end

local function part(panel, name, class)
  return panel.object:find(name):get(class)
end

return {
  {name = "hot.hotApp", methods = {
    {"Init", function(self)
      ConfigUtility.packType = "web" -- the variant of the tables
    end}}},

  {name = "Hot.ConfigInit", methods = {
    {"LoadAll", function()
      ConfigUtility.ReadConfig("Raid.bytes", {function(file)
        for i = 1, file:Read7BitEncodedInt() do
          raids[file:Read7BitEncodedInt()] = file:ReadSR()
        end
      end})
      Config.AttributeCommon.PLAYER_ATTR_SUM = function(name)
        return name == "HP_MAX" and 5000 or 0
      end
    end, static = true}}},

  -- Signs in with another parameter, and shows itself what that gave.
  {name = "hot.SignFix", attributes = {{"qel.ReplaceType", "TQ.SignModule"}}, methods = {
    replacement("SendSign", function(module, day, onDone)
      module:Send(1, {day = day, channel = raids[7]}, function(reply)
        if reply.code == 0 then TQ.CommonModule.ShowRewardTips(reply.content) end
      end)
    end)}},

  -- A module of the server's new guilds, and its screens.
  {name = "Hot.NetProto.GuildVo", fields = {{"members", "string[]"}, {"wins", "int"}}},
  {name = "Hot.ModuleBase"},
  {name = "Hot.GuildModule", base = "Hot.ModuleBase",
   attributes = {{"AutoRegModule"}, {"NetModule", 51}},
   fields = {{"module"}, {"guild"}, {"instance", "", static = true}},
   constructors = {{"TQ.HotModule", function(self, module)
     self.module = module
     Hot.GuildModule.instance = self
   end}},
   methods = {
     {"Awake", function(self) end},
     {"OnServerSync", function(self, guild) self.guild = guild end},
     {"Release", function(self) Hot.GuildModule.instance = nil end},
     {"Invite", function(self, name)
       self.module:Send(1, {name = name}, function(reply)
         if reply.code ~= 0 then return end
         self.guild = reply.content
         self.module.Event:FireEvent(TQ.EventID.OnRefreshSect, nil)
       end)
     end},
     {"TellWin", function(self, kills)
       self.guild.wins = self.guild.wins + 1
       local told = Hot.NetProto.GuildVo{members = self.guild.members, wins = self.guild.wins}
       self.module:Send(2, {guild = told, kills = kills}, function() end)
     end}}},
  {name = "Hot.GuildPushes", methods = {
    {"OnMember", function(name)
      local module = Hot.GuildModule.instance
      module.guild.members[#module.guild.members + 1] = name
      module.module.Event:FireEvent(TQ.EventID.OnRefreshSect, nil)
    end, static = true, attributes = {{"NetMonitor", 51, -1}}}}},

  follower("hot.GuildPanel", "TQ.UI.UIHotPanel", "", {
    {"Init", function(self)
      part(self.owner, "Box/Body/gifts", "TQ.UI.ItemTileView"):Init()
      part(self.owner, "Box/Body/raid", "Button").onClick:add(hot.Raids.Start)
      part(self.owner, "Box/Body/book", "Button").onClick:add(function()
        TQ.App.my.uiSystem:ShowPanel("GuildBook", nil)
      end)
      part(self.owner, "Box/Body/invite", "Button").onClick:add(function()
        TQ.UI.DialogPanel.instance:ShowDoubleBtn("公会", "邀请小明?", function()
          Hot.GuildModule.instance:Invite("小明")
        end, nil)
      end)
    end},
    {"Show", function(self)
      self.seconds = 0
      self.owner.Event:Subscribe(TQ.EventID.OnRefreshSect, function() self:draw() end)
      self.timer = TQ.App.my.mainTimer:Register(1, 1000, function()
        self.seconds = self.seconds + 1
        self:draw()
      end)
      part(self.owner, "Box/Body/gifts", "TQ.UI.ItemTileView"):SetDatas({
        Config.RewardSO({type = "CURRENCY", amount = 5}),
        Config.RewardSO({type = "CURRENCY", amount = 7})})
      self:draw()
      self:guide()
    end},
    {"draw", function(self)
      local members = table.concat(Hot.GuildModule.instance.guild.members, "、")
      part(self.owner, "Box/Body/names", "Text").text = members .. " " .. self.seconds
    end},
    -- The first tutorial's step: it points at the button that invites.
    {"guide", function(self)
      local guides = TQ.App.my.guideMgr
      local binder = part(self.owner, "Guide", "TQ.UI.GuideBinder")
      binder:SetGuideDesc("")
      if guides:IsComplete(1) then return end
      self.owner.Event:Subscribe(TQ.EventID.OnGuideBegin, function(target)
        binder:SetGuideDesc(guides.GuideDesc)
        binder:Binder(target.object, function(isDone)
          binder:SetGuideDesc("")
          if isDone then guides:NextGuide(false) end
        end, nil)
      end)
      guides:BeginGuide(1)
      guides:CheckCanGuide()
    end},
    {"Hide", function(self) TQ.App.my.mainTimer:Cancel(self.timer) end}}),

  follower("hot.GuildBook", "TQ.UI.HotTablePanel", "Init Show", {}),
  follower("hot.Members", "TQ.UI.HotTablePage", "Init", {
    {"Show", function(self)
      self.owner.object:get("Text").text = #Hot.GuildModule.instance.guild.members .. "个成员"
    end}}),
  follower("hot.Wins", "TQ.UI.HotTablePage", "Init", {
    {"Show", function(self)
      self.owner.object:get("Text").text = Hot.GuildModule.instance.guild.wins .. "次胜利"
    end}}),

  -- A kind of battle of two rooms. A guest does the fighting.
  {name = "hot.Raids", attributes = {{"qel.AutoInitAndRelease"}},
   fields = {{"data", "", static = true}, {"saved", "", static = true}},
   methods = {
     {"Init", function()
       hot.Raids.saved = TQ.BattleDataBase.Reg(hot.Raids.NewData)
       TQ.LauncherFactory.Reg("hot.Fan", function(config)
         return TQ.HotLauncher(config, "hot.Fan")
       end)
       Config.FlyFeatureConfigLO.Reg(9, function(row, fly)
         TQ.FlyHelp.Create(fly, 202, 90) -- a pellet to the side
       end)
     end, static = true},
     {"Release", function()
       TQ.BattleDataBase.Remove(hot.Raids.saved)
       TQ.LauncherFactory.Reg("hot.Fan", nil)
       Config.FlyFeatureConfigLO.Reg(9, nil)
     end, static = true},
     {"NewData", function()
       hot.Raids.data = TQ.BattleDataHot("hot.RaidData")
       return hot.Raids.data
     end, static = true},
     {"Start", function() TQ.BattleMgr.instance:Begin(hot.Raids.NewData()) end, static = true}}},
  {name = "hot.RaidData", fields = {{"kills", "int"}}, methods = {
    {"isCanSave", function(self) return true end},
    {"Create", function(self) return TQ.HotBattleBase("hot.Raid", hot.Raids.data) end},
    {"OnWriter", function(self, file) file:WriteInt32(self.kills) end},
    {"OnReader", function(self, file) self.kills = file:ReadInt32() end}}},

  follower("hot.Raid", "TQ.HotBattleBase", "OnPause OnEndBattle", {
    {"OnInit", function(self)
      self.owner.revivalConfig = {revivalCount = 1, costs = {{type = "CURRENCY", amount = 1}}}
      if self.owner.battleData.logicFileName ~= "" then return false end -- it is resumed
      self:enter("forest_1")
      return true
    end},
    {"enter", function(self, room)
      local data = self.owner.battleData
      data.logicFileName = room
      data:Save()
      self.owner:BeginLogic(room, nil)
    end},
    {"OnTerrainLoadEnd", function(self)
      if self.guest then return end
      self.guest = TQ.HotObjectBase("hot.Guest", {type = "Friendly", unitId = 1})
      self.guest:Init(nil, function(guest) guest.position = self.owner.my.position end)
    end},
    {"OnMonsterInitAtt", function(self, monster)
      monster.attSet:InitAtt("HP_MAX", 2000, true)
      monster.attSet.current_hp = monster.attSet.HP_MAX
    end},
    {"OnMonsterReward", function(self, monster)
      local battle = self.owner
      local progress = battle.battleData.refType.instance
      progress.kills = progress.kills + 1
      local reward = {mid = monster.configid, level = 1,
                      rewards = {{type = "CURRENCY", amount = 20}}}
      if battle.logic.allMonsterDeath and battle.battleData.logicFileName == "street_1" then
        battle:ShowEndPanel() -- inside of the hit that killed it
      end
      return reward
    end},
    {"OnGameStartReward", function(self, go) if go then go() end end},
    {"OnSceneLogicEnd", function(self) self.owner.isWaitTeleport = true end},
    {"OnNextLogic", function(self) self:enter("street_1") end},
    {"OnShowEndPanel", function(self)
      Hot.GuildModule.instance:TellWin(self.owner.battleData.refType.instance.kills)
      self.owner:EndBattle()
    end},
    {"OnRelease", function(self) if self.guest then self.guest:Destroy() end end}}),

  follower("hot.Guest", "TQ.HotObjectBase", "OnLoadModelEnd OnLoadEnd OnDestroy", {
    {"roleSkinConfig", function() return Config.CsvLoadAll.Get("RoleSkinLO", 201) end},
    {"GetStateFactory", function() return TQ.StateMisc.GetFriendlyFactorys() end},
    {"GetShowName", function() return "Guest" end},
    {"level", function() return 1 end},
    {"isEnemy", function(self, other) return other.oid.type == TQ.ObjectType.Monster end},
    {"InitAtt", function(self)
      self.owner.attSet:InitAtt("HP_MAX", 1000, true)
      self.owner.attSet:InitAtt("ATTACK", 500, true)
      self.owner.attSet.current_hp = 1000
    end},
    {"OnUpdate", function(self)
      local monster = TQ.BattleMgr.instance.logic:GetDis(self.owner.position)
      if not monster or TQ.FightTime.time < (self.ready or 0) then return end
      self.ready = TQ.FightTime.time + 0.5
      self.owner:SetRot(monster.position)
      self.owner.skillMgr:FireGlobal(9001, TQ.SkillTarget(monster, monster.position))
    end}}),

  -- What the tables name for its volley: three projectiles that weave.
  follower("hot.Fan", "TQ.HotLauncher", "OnEnd", {
    {"OnBegin", function(self)
      local launcher = self.owner
      local caster = launcher.skill.skill_fire.target
      local aim = math.atan(launcher.dir.y, launcher.dir.x)
      launcher:Timer():Register(0.1, 1, function()
        for turn = -0.2, 0.2, 0.2 do
          local dir = {x = math.cos(aim + turn), y = math.sin(aim + turn)}
          TQ.BattleMgr.instance.flyMgr:FireFlyDir(launcher.config.fly, launcher.startPos, dir,
                                                  caster, launcher.skill, nil, true)
        end
        launcher:End()
      end)
    end}}),
  {name = "hot.Routes", attributes = {{"qel.ReplaceType", "TQ.Battle.FlyRouteFactory"}}, methods = {
    replacement("CreateByHot", function(fly, kind)
      local route = TQ.Battle.HotFlyRoute("hot.Weave")
      route.fly, route.flyRoute = fly, kind
      return route
    end)}},
  follower("hot.Weave", "TQ.Battle.HotFlyRoute", "FlyTarget Track Reflex Bounce Release", {
    {"FlyDir", function(self, dir) self.dir, self.time = dir, 0 end},
    {"Update", function(self, time, place)
      self.time = self.time + time
      local dir, side = self.dir, 2 * math.cos(self.time * 12)
      local from, step = place.value, 8 * time
      local met = self.owner.fly:Check(from, step, dir)
      if met then return {met} end
      place.value = {x = from.x + dir.x * step + dir.y * side * time,
                     y = from.y + dir.y * step - dir.x * side * time}
    end}}),

  -- Lies in the room's terrain.
  follower("hot.Thorns", "TQ.HotTrapBase", "", {
    {"TrapDamage", function(self, actor)
      actor.attSet.current_hp = actor.attSet.current_hp / 2
    end}}),
}
