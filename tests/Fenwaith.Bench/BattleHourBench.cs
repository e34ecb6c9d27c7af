using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Plays battles one after another for an hour of game time, as fast as possible, and reports memory use and logged errors.
/// </summary>
public sealed class BattleHourBench : Bench
{
    private static readonly int _minutes = Setting("MINUTES", 60);

    public override void Run(Report report)
    {
        using var world = new RoomBattle();
        List<double> memory = [];
        var battles = 0;
        for (; Clock.SinceStart < _minutes * 60; battles++)
        {
            world.Until(static () => AppConstant.SceneGames.Contains(Scenes.Name) && RoomBattle.IsFighting(), atMost: 60);
            world.Until(static () => RoomBattle.Battle.IsGameOver, atMost: 1000);
            world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 20);
            memory.Add(GC.GetTotalMemory(forceFullCollection: true) / 1e6);
            AppManager.LoadLobbyScene(); // the results page doesn't offer beginners the next battle
        }
        report.Add("battles", battles, "battles");
        report.Add("memory-after-first", memory[0], "MB");
        report.Add("memory-after-third", memory[Math.Min(2, memory.Count - 1)], "MB");
        report.Add("memory-after-last", memory[^1], "MB");
        report.Add("errors", world.Errors.Count, "lines");
        foreach (var error in world.Errors.Distinct().Take(10)) Console.WriteLine(error);
    }
}
