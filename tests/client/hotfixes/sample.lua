-- A hot fix that does a little of everything.
local raids = {} -- rows of a table of its own

local function replacement(name, body)
  return {name, body, static = true, attributes = {{"qel.ReplaceFunction"}}}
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
      local own = Config.AttributeCommon.PLAYER_ATTR_SUM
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

  -- A module of the server's new guilds, and its screen.
  {name = "Hot.ModuleBase"},
  {name = "Hot.GuildModule", base = "Hot.ModuleBase",
   attributes = {{"AutoRegModule"}, {"NetModule", 51}},
   fields = {{"module"}, {"members", "string[]"}, {"instance", "", static = true}},
   constructors = {{"TQ.HotModule", function(self, module)
     self.module = module
     Hot.GuildModule.instance = self
   end}},
   methods = {
     {"Awake", function(self) end}, {"OnServerSync", function(self, data) end},
     {"Release", function(self) Hot.GuildModule.instance = nil end},
     {"Invite", function(self, name)
       self.module:Send(1, {name = name}, function(reply)
         if reply.code ~= 0 then return end
         self.members[#self.members + 1] = name
         self.module.Event:FireEvent(TQ.EventID.OnRefreshSect, name)
       end)
     end}}},
  {name = "Hot.GuildPushes", methods = {
    {"OnMember", function(name)
      local guild = Hot.GuildModule.instance
      guild.members[#guild.members + 1] = name
      guild.module.Event:FireEvent(TQ.EventID.OnRefreshSect, name)
    end, static = true, attributes = {{"NetMonitor", 51, -1}}}}},

  {name = "hot.GuildPanel", fields = {{"panel"}, {"seconds", "int"}},
   constructors = {{"TQ.UI.UIHotPanel", function(self, panel) self.panel = panel end}},
   methods = {
     {"Init", function(self)
       self.list = self:find("gifts", "TQ.UI.ItemTileView")
       self.list:Init()
       self:find("invite", "Button").onClick:add(function()
         TQ.UI.DialogPanel.instance:ShowDoubleBtn("公会", "邀请小明?", function()
           Hot.GuildModule.instance:Invite("小明")
         end, nil)
       end)
     end},
     {"find", function(self, name, class)
       return self.panel.object:find("Box/Body/" .. name):get(class)
     end},
     {"Show", function(self)
       self.panel.Event:Subscribe(TQ.EventID.OnRefreshSect, function(name) self:draw() end)
       self.timer = TQ.App.my.mainTimer:Register(1, 1000, function()
         self.seconds = self.seconds + 1
         self:draw()
       end)
       self.list:SetDatas({Config.RewardSO({type = "CURRENCY", amount = 5}),
                           Config.RewardSO({type = "CURRENCY", amount = 7})})
       self:draw()
     end},
     {"draw", function(self)
       local members = table.concat(Hot.GuildModule.instance.members, "、")
       self:find("names", "Text").text = members .. " " .. self.seconds
     end},
     {"Hide", function(self) TQ.App.my.mainTimer:Cancel(self.timer) end},
     {"Destroy", function() end}, {"InitSync", function() end}, {"ShowSync", function() end},
     {"BeginPlayAnimShow", function() end}, {"EndPlayAnimShow", function() end},
     {"BeginPlayAnimHide", function() end}, {"EndPlayAnimHide", function() end}}},

  -- A kind of battle. A guest helps the hero; the last kill ends it, inside of the hit.
  {name = "hot.Raids", fields = {{"data", "", static = true}}, methods = {
    {"Start", function()
      hot.Raids.data = TQ.BattleDataHot("hot.RaidData")
      TQ.BattleMgr.instance:Begin(hot.Raids.data)
    end, static = true},
    {"End", function() hot.Raids.data = nil end, static = true}}},
  {name = "hot.RaidData", fields = {{"kills", "int"}}, methods = {
    {"isCanSave", function(self) return true end},
    {"Create", function(self) return TQ.HotBattleBase("hot.Raid", hot.Raids.data) end},
    {"OnWriter", function(self, file) file:WriteInt32(self.kills) end},
    {"OnReader", function(self, file) self.kills = file:ReadInt32() end}}},
  {name = "hot.Raid", fields = {{"battle"}, {"guest"}},
   constructors = {{"TQ.HotBattleBase", function(self, battle) self.battle = battle end}},
   methods = {
     {"OnInit", function(self, how)
       self.battle.revivalConfig = {revivalCount = 1, costs = {{type = "CURRENCY", amount = 1}}}
       self.battle:BeginLogic("forest_1", nil)
       return true
     end},
     {"OnMonsterInitAtt", function(self, monster)
       monster.attSet:InitAtt("HP_MAX", 300, true)
       monster.attSet.current_hp = monster.attSet.HP_MAX
     end},
     {"OnMonsterReward", function(self, monster)
       local progress = hot.Raids.data.refType.instance
       progress.kills = progress.kills + 1
       if self.battle.logic:GetMonsterCount() <= 1 then self.battle:ShowEndPanel() end
       return {mid = monster.configid, level = 1, rewards = {{type = "ITEM", code = 5, amount = 2}}}
     end},
     {"OnGameStartReward", function(self, go) if go then go() end end},
     {"OnShowEndPanel", function(self) self.battle:EndBattle() end},
     {"OnSceneLogicEnd", function(self) end}, {"OnNextLogic", function(self) end},
     {"OnTerrainLoadEnd", function(self) end}, {"OnPause", function(self) end},
     {"OnRelease", function(self) end}, {"OnEndBattle", function(self) end}}},

  -- Routes, launchers, features and traps that tables may name.
  {name = "hot.Guest", fields = {{"actor"}},
   constructors = {{"TQ.HotObjectBase", function(self, actor) self.actor = actor end}},
   methods = {
     {"roleSkinConfig", function() return Config.CsvLoadAll.Get("RoleSkinLO", 201) end},
     {"GetStateFactory", function() return TQ.StateMisc.GetFriendlyFactorys() end},
     {"GetShowName", function() return "Guest" end}, {"level", function() return 1 end},
     {"InitAtt", function(self) self.actor.attSet:InitAtt("ATTACK", 100, true) end},
     {"Attack", function(self, skill, victim)
       self.actor.skillMgr:FireGlobal(skill, TQ.SkillTarget(victim, victim.position))
     end},
     {"OnLoadModelEnd", function() end}, {"OnLoadEnd", function() end},
     {"OnUpdate", function() end}, {"OnDestroy", function() end}}},
}
