namespace Fenwaith.Game;

/// <summary>Loads a battle once the players on both teams are known.</summary>
public static class BattleLoading
{
    /// <summary>Template of the screen that shows both teams while the map is loading.</summary>
    public const string ScreenTemplate = "2DUI/BattleBegins";

    /// <param name="player">The player on this computer. The default value for a bot host, which has no vehicle of its own.</param>
    public static void LoadMap(NetworkSession network, string sceneName, StartingList startingList, GCPlayer player)
    {
        network.Roster.StartingList = startingList;
        network.Roster.RoomName = network.Room?.Name ?? "";
        network.Roster.Player = player;
        GameConfig.PrepareGameSceneForLoading(sceneName);
        GameScenes.LoadBattle(sceneName);
    }

    /// <param name="waitingNodes">Nodes of the lobby that the screen replaces.</param>
    public static IEnumerator<Wait> ShowBothTeams(IReadOnlyList<Node> waitingNodes)
    {
        // If the map is already loaded, the battle starts now and this screen isn't needed.
        yield return Wait.ForFrames(1);
        Library.Find<Template>(ScreenTemplate)?.Instantiate();
        foreach (var waitingNode in waitingNodes) waitingNode.IsOn = false;
    }

    /// <summary>Creates one vehicle of each type before the battle, because the first one takes several times as long.</summary>
    public static IEnumerator<Wait> WarmUpVehicles(StartingList startingList)
    {
        var tankIds = startingList.All.Select(static record => ParticipantRecord.Parse(record).VehicleId);
        string[] templatePaths = [.. tankIds.Select(static id => Tanks.Get(id).TemplatePath).Distinct()];
        foreach (var path in templatePaths) Library.Prepare(path);
        yield return Wait.ForFrames(1); // show the players on both teams first
        foreach (var path in templatePaths)
        {
            do yield return Wait.ForFrames(1);
            while (!Library.IsPrepared(path));
            _ = Library.Find<Template>(path)?.Sample;
        }
    }
}
