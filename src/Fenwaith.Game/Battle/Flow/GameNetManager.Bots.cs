namespace Fenwaith.Game;

// Bots come with the game that has gathered them in the lobby or, when that one has left too early, with the room's master.
public sealed partial class GameNetManager
{
    private const float SecondsBetweenLooks = 3;

    /// <summary>One in a frame: the map is seen before all of them are made.</summary>
    private IEnumerator<Wait> BringBots()
    {
        foreach (var bot in GameConfig.AiPlayers.ToArray())
        {
            if (bot.ID == 0) continue;
            yield return Wait.Frames(1);
            if (GameNetwork.Client.Room == null) yield break;
            if (RoomPropsManager.IsVehicleInRoom(bot.ID)) continue; // the map took so long here that somebody else has brought it
            CreateNetTank(bot, ResolveStartPos(bot.IsTeamA, bot.OrderInTeam));
        }
    }

    private IEnumerator<Wait> BringBotsOfOthers()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            if (IsReconnecting || GameConfig.startingList is not { } list) continue;
            foreach (var bot in GameNetwork.LobbyAiPlayers.Where(list.Has).Select(list.GetPlayer).Where(IsLeftToMe))
            {
                if (RoomPropsManager.IsVehicleInRoom(bot.ID) || IsHere(bot)) continue;
                if (!GameConfig.AiPlayers.Exists(own => own.ID == bot.ID)) GameConfig.AiPlayers.Add(bot);
                CreateNetTank(bot, ResolveStartPos(bot.IsTeamA, bot.OrderInTeam));
            }
        }
    }

    /// <summary>Whoever should bring it has left, or has not done so until the battle has started.</summary>
    private bool IsLeftToMe(GCPlayer bot)
    {
        if (!GameNetwork.IsBringerInRoom(bot.ID)) return GameNetwork.IsMaster;
        return gameManager is { IsGameStarted: true } && GameNetwork.IsFirstBeside(bot.ID);
    }

    private static bool IsHere(GCPlayer bot) =>
        GameNetwork.Client.Objects.Any(view => TankNetwork.ReadRecord(view)?.PlayerId == bot.ID);
}
