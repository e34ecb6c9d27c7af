namespace Fenwaith.Content;

/// <summary>The two screens of a bot host: what its operator can set, and the lobby in which it looks for players.</summary>
public static class BotHostScreen
{
    [Scene(AppConstant.SceneMenuAI)]
    internal static Node Build() => new("BotHost") { new MenuAiManager() };

    [Scene(AppConstant.SceneLobbyAI)]
    internal static Node Lobby()
    {
        var (headline, count, time) = (Frames.Text("", Theme.Head, weight: FontWeight.Bold), Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), Frames.Number("", Theme.Lead));
        var panel = new LobbyPanel { Headline = headline, Room = Kit.Row(Kit.Text(count), Kit.Row(Kit.Text(time))), Places = [], TakenColor = Theme.Action, FreeColor = Theme.Faint, PlayerCount = count, Time = time };
        return new("LobbyAI") { new Node("BackEndManager") { new BackEndManager() }, new Node("Screen") { new ScreenLayer(), panel, new LobbyAIManageruUI { lobbyPanel = panel }, Kit.Text(headline), panel.Room } };
    }
}
