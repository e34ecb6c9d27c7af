using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Plays battles one after another for an hour of game time, as fast as possible, and reports memory use and logged errors.
/// </summary>
public sealed class BattleHourBench : Bench
{
    private static readonly int _durationMinutes = GetSetting("MINUTES", 60);

    public override void Run(Report report)
    {
        using var world = new RoomBattle();
        List<double> memoryMegabytes = [];
        var battleCount = 0;
        for (; Clock.RealTime < _durationMinutes * 60; battleCount++)
        {
            world.AdvanceUntil(static () => AppConstant.SceneGames.Contains(Scenes.Name) && RoomBattle.IsFighting(), maxSeconds: 60);
            world.AdvanceUntil(static () => RoomBattle.Battle.IsGameOver, maxSeconds: 1000);
            world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 20);
            memoryMegabytes.Add(GC.GetTotalMemory(forceFullCollection: true) / 1e6);
            // Opened directly, because the results page has no button for the next battle while the player is a beginner.
            GameScenes.LoadLobby();
        }
        report.Add("battles", battleCount, "battles");
        report.Add("memory-after-first", memoryMegabytes[0], "MB");
        report.Add("memory-after-third", memoryMegabytes[Math.Min(2, memoryMegabytes.Count - 1)], "MB");
        report.Add("memory-after-last", memoryMegabytes[^1], "MB");
        report.Add("errors", world.Errors.Count, "lines");
        foreach (var error in world.Errors.Distinct().Take(10)) Console.WriteLine(error);
    }
}
