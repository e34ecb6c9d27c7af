using System.Reflection;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class BattleEventTests
{
    [Fact]
    public void Battle_events_reach_the_game_rules_before_the_screens()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, x: 520, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        GameStats.Instance.RefreshPlayers([ownVehicle, enemy]);
        List<string> reports = [];
        var boardNode = new Node("Board") { new EventRecorder(ListenerOrder.ChatBoard, reports) };
        Scenes.Root.Add(boardNode);
        Scenes.Root.Add(new Node("Flags") { new EventRecorder(ListenerOrder.Flags, reports) });
        enemy.MaxHP = 100;

        battlefield.Battle.Damage.Hit(enemy.Node, 40, ownVehicle.Node);
        Assert.Equal(["Flags: 40 lost, 60 left, 40 counted", "ChatBoard: 40 lost, 60 left, 40 counted"], reports);
        boardNode.Destroy();
        reports.Clear();
        battlefield.Battle.Damage.Hit(enemy.Node, 90, ownVehicle.Node);
        Assert.Equal(["Flags: 60 lost, 0 left, 100 counted", "Flags: a kill, 1 counted"], reports);
    }

    [Fact]
    public void Battle_events_allocate_no_memory()
    {
        using var game = TestGame.StartGame();
        var counter = new HitCounter();
        var vehicle = new TankController();
        Scenes.Root.Add(new Node("Counter") { counter });
        RaiseDamageEvents();
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        RaiseDamageEvents();
        Assert.Equal((0, 2000), (GC.GetAllocatedBytesForCurrentThread() - bytesBefore, counter.HitCount));

        void RaiseDamageEvents()
        {
            for (var i = 0; i < 1000; i++)
                foreach (var listener in IBattleListener.All) listener.OnVehicleDamaged(new(vehicle, i, DamageKind.Shot));
        }
    }

    private sealed class HitCounter : Component, IBattleListener
    {
        public int HitCount { get; private set; }
        ListenerOrder IBattleListener.EventOrder => ListenerOrder.Bots;
        void IBattleListener.OnVehicleDamaged(in DamageInfo damage) => HitCount++;
    }

    private sealed class EventRecorder(ListenerOrder order, List<string> reports) : Component, IBattleListener
    {
        ListenerOrder IBattleListener.EventOrder => order;
        private static PlayerStats OwnStats => GameStats.Instance.PlayerStatsDict.Values.Single(static player => player.IsMine);

        void IBattleListener.OnVehicleDamaged(in DamageInfo damage) =>
            reports.Add($"{order}: {damage.LostHP} lost, {damage.Vehicle.CurrentHP} left, {OwnStats.Damage} counted");

        void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
        {
            var cause = shooter == null ? "an accident" : "a kill";
            reports.Add($"{order}: {cause}, {OwnStats.Kills} counted");
        }
    }

    [Fact]
    public void Every_remote_call_of_a_vehicle_has_the_attribute_that_lets_others_call_it()
    {
        const BindingFlags anyAccess = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        Type[] behaviours = [typeof(VehicleCalls), typeof(QuickChat)];
        var methods = behaviours.SelectMany(static type => type.GetMethods(anyAccess));
        var remoteCalls = methods.Where(static method => method.Name.StartsWith("RPC_", StringComparison.Ordinal));
        Assert.All(remoteCalls, static method => Assert.True(method.IsDefined(typeof(RemoteCallAttribute)), method.Name));
    }
}
