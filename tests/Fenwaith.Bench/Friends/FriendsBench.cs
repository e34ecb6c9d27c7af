namespace Fenwaith.Tests;

/// <summary>
/// Simulates battles between friends on one server, in teams chosen by the game. PEOPLE=NVV sets the skill of each player: N is a newcomer,
/// L a learner and V a veteran. PLATOON=1 puts the first two players into a platoon, TIER=3 gives everyone a vehicle of the third tier, and
/// LEAVES=30 makes the first player leave after 30 seconds.
/// </summary>
internal sealed class FriendsBench : Bench
{
    private const double MaxBattleSeconds = 1000;

    public override void Run(Report report)
    {
        var skillLetters = Environment.GetEnvironmentVariable("PEOPLE") ?? "NVV";
        var killCounts = new int[skillLetters.Length];
        SortedDictionary<string, (int WinCount, int BattleCount)> resultsByLineUp = [];
        foreach (var seed in BenchmarkBattles.Seeds)
        {
            using var world = new FriendsWorld(skillLetters, seed, GetSetting("TIER", 1), hasPlatoon: GetSetting("PLATOON", 0) == 1);
            var (lineUp, largerTeam) = world.StartBattle();
            var (hasLargerTeamWon, seconds) = PlayBattle(world, largerTeam);
            var (winCount, battleCount) = resultsByLineUp.GetValueOrDefault(lineUp);
            resultsByLineUp[lineUp] = (winCount + (hasLargerTeamWon ? 1 : 0), battleCount + 1);
            var battleKills = world.GetKills();
            for (var i = 0; i < battleKills.Length; i++) killCounts[i] += battleKills[i];
            var result = hasLargerTeamWon ? "won" : "lost";
            Log.Info($"Battle {seed}: {lineUp} {result} after {seconds:0} s, {string.Join(' ', battleKills)} destroyed");
        }
        foreach (var (lineUp, (winCount, battleCount)) in resultsByLineUp)
            report.Add($"{lineUp}-won", winCount, $"of {battleCount} battles");
        for (var i = 0; i < skillLetters.Length; i++)
            report.Add(
                $"destroyed-by-{skillLetters[i]}{i + 1}", (double)killCounts[i] / BenchmarkBattles.Seeds.Count(), "vehicles a battle");
    }

    /// <returns>Whether the larger team has won, and the duration of the battle in seconds.</returns>
    private static (bool HasLargerTeamWon, double Seconds) PlayBattle(FriendsWorld world, IsolatedGame[] largerTeam)
    {
        var (firstPlayer, lastPlayer) = (world.Games[0], world.Games[^1]);
        var (startTime, leaveSeconds) = (lastPlayer.Evaluate(FriendActions.GetTime), GetSetting("LEAVES", 0));
        var seconds = 0.0;
        while (!lastPlayer.Evaluate(FriendActions.IsOver) && seconds < MaxBattleSeconds)
        {
            world.RunFrames();
            if (leaveSeconds > 0 && seconds > leaveSeconds) firstPlayer.Invoke(FriendActions.LeaveBattle);
            seconds = lastPlayer.Evaluate(FriendActions.GetTime) - startTime;
        }
        world.RunFrames();
        var hasLastPlayerWon = lastPlayer.Evaluate(FriendActions.HasWon);
        return (largerTeam.Contains(lastPlayer) ? hasLastPlayerWon : lastPlayer.Evaluate(FriendActions.HasLost), seconds);
    }
}
