using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleEventTests
{
    [Fact]
    public void Battle_events_reach_the_game_rules_before_the_screens()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Bertha, x: 520, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        GameStats.Instance.RefreshPlayers([own, enemy]);
        List<string> lines = [];
        var board = new Node("Board") { new Reporter(ListenerOrder.Board, lines) };
        Scenes.Root.Add(board);
        Scenes.Root.Add(new Node("Flags") { new Reporter(ListenerOrder.Flags, lines) });
        enemy.MaxHP = 100;

        field.Battle.HitTankByHP(enemy.Node, 40, own.Node);
        Assert.Equal(["Flags: 40 lost, 60 left, 40 counted", "Board: 40 lost, 60 left, 40 counted"], lines);
        board.Destroy();
        lines.Clear();
        field.Battle.HitTankByHP(enemy.Node, 90, own.Node);
        Assert.Equal(["Flags: 60 lost, 0 left, 100 counted", "Flags: a kill, 1 counted"], lines);
    }

    [Fact]
    public void Battle_events_allocate_no_memory()
    {
        using var game = TestGame.Start();
        var counter = new Counter();
        var vehicle = new TankController();
        Scenes.Root.Add(new Node("Counter") { counter });
        Tell();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Tell();
        Assert.Equal((0, 2000), (GC.GetAllocatedBytesForCurrentThread() - before, counter.HitCount));

        void Tell()
        {
            for (var i = 0; i < 1000; i++) BattleEvents.VehicleDamaged(new(vehicle, i, DamageKind.Shot));
        }
    }

    private sealed class Counter : Component, IBattleListener
    {
        public int HitCount { get; private set; }
        ListenerOrder IBattleListener.EventOrder => ListenerOrder.Bots;
        void IBattleListener.VehicleDamaged(in DamageInfo harm) => HitCount++;
    }

    private sealed class Reporter(ListenerOrder turn, List<string> lines) : Component, IBattleListener
    {
        ListenerOrder IBattleListener.EventOrder => turn;
        private static PlayerStats Shooter => GameStats.Instance.PlayerStatsDict.Values.Single(static player => player.IsMine);

        void IBattleListener.VehicleDamaged(in DamageInfo harm) =>
            lines.Add($"{turn}: {harm.LostHP} lost, {harm.Vehicle.CurrentHP} left, {Shooter.Damage} counted");

        void IBattleListener.KillConfirmed(VehicleController vehicle, VehicleController? shooter)
        {
            var what = shooter == null ? "an accident" : "a kill";
            lines.Add($"{turn}: {what}, {Shooter.Kills} counted");
        }
    }
}
