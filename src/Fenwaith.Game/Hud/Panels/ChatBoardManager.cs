namespace Fenwaith.Game;

/// <summary>Writes the events of a battle and the team's chat on the message board.</summary>
public sealed partial class ChatBoardManager : Panel, IRegistered, IBattleListener
{
    private const string MessageColor = "ffffffff";

    private GameManager? _battle;

    public static ChatBoardManager? Instance => Registry<ChatBoardManager>.NewestComponent;

    public required MessageBoard Board { get; init; }

    /// <summary>The minimap, on which the icon of a player who writes blinks.</summary>
    public required HudMiniMap Minimap { get; init; }

    public override void OnCreated() => ChatSecurity.Instance.Reset();
    public override void OnStarted() => _battle = GameManager.Instance;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.ChatBoard;

    void IBattleListener.OnVehicleJoined(VehicleController vehicle)
    {
        var text = UiText.PlayerJoinedBattle.Format(GetColoredName(vehicle), Tanks.GetName(vehicle.TankId));
        AddText(text, MessageColor, with_audio: false);
    }

    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        // Players know the model of their own vehicle, so the message leaves it out.
        var modelName = vehicle.isMine ? "" : $"  {Tanks.GetName(vehicle.TankId)}";
        var text = shooter == null
            ? (vehicle.isMine ? UiText.YouAreOut : UiText.PlayerIsOut).Format(GetColoredName(vehicle) + modelName)
            : (shooter.isMine ? UiText.YouDestroyedPlayer : UiText.PlayerDestroyedPlayer)
                .Format(GetColoredName(shooter), GetColoredName(vehicle, UiText.YouAsVictim) + modelName);
        AddText(text, MessageColor, with_audio: true);
    }

    /// <summary>Shows a quick chat message from another player, unless they are an enemy or have sent too many.</summary>
    public void ReceiveChatMessage(int playerId, int messageIndex)
    {
        if (ChatSecurity.Instance.IsMuted(playerId)) return;
        ChatSecurity.Instance.CountMessage(playerId);
        if (Node.IsLive && _battle?.Vehicles.FindByPlayerId(playerId) is { IsEnemy: false }) AddChatMessage(playerId, messageIndex);
    }

    public void AddChatMessage(int playerId, int messageIndex)
    {
        var text = PanelGameChat.ConvertChatMessageToString(messageIndex);
        if (!Node.IsLive || text == "") return;
        Minimap.BlinkIcon(playerId);
        if (_battle?.Vehicles.FindByPlayerId(playerId) is { NickName: not "" } sender) text = $"{GetColoredName(sender)}: {text}";
        AddText(text, MessageColor, with_audio: true);
    }

    /// <param name="color">The colour as eight hexadecimal digits.</param>
    public void AddText(string message, string color, bool with_audio)
    {
        if (Node.IsLive) Board.Add(MarkupUtils.AddRichColorToText(message, color), hasSound: with_audio);
    }

    /// <summary>Returns a player's name in the colour of their team, or "You" for the player on this computer.</summary>
    internal static string GetColoredName(VehicleController vehicle, Phrase? localPlayerName = null)
    {
        var name = vehicle.isMine ? (localPlayerName ?? UiText.You).ToString() : PlayerName.EscapeMarkup(vehicle.NickName);
        var color = ColorUtils.ColorToMarkup(GameConfig.GetColor(vehicle));
        return MarkupUtils.AddRichColorToText(MarkupUtils.AddRichCodeToText(name, "b"), color);
    }
}
