namespace Fenwaith.Game;

/// <summary>Writes the events of a battle and the team's chat on the message board.</summary>
public sealed partial class ChatBoardManager : Panel, IRegistered, IBattleListener
{
    private const string White = "ffffffff";

    private GameManager? _battle;

    public static ChatBoardManager? Instance => Registry<ChatBoardManager>.NewestComponent;

    public required MessageBoard Board { get; init; }

    /// <summary>The minimap, on which the icon of a player who writes blinks.</summary>
    public required HudMiniMap Minimap { get; init; }

    internal ChatSecurity Security { get; } = new();

    public override void OnStarted() => _battle = GameManager.Instance;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.ChatBoard;

    void IBattleListener.OnVehicleJoined(VehicleController vehicle)
    {
        var text = UiText.PlayerJoinedBattle.Format(GetColoredName(vehicle), Tanks.GetName(vehicle.TankId));
        AddText(text, White, hasSound: false);
    }

    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter) =>
        AddText(shooter == null ? DescribeLoss(vehicle) : DescribeKill(vehicle, shooter), White, hasSound: true);

    private static string DescribeLoss(VehicleController vehicle)
    {
        var sentence = vehicle.IsMine ? UiText.YouAreOut : UiText.PlayerIsOut;
        return sentence.Format(GetColoredName(vehicle) + GetModelName(vehicle));
    }

    private static string DescribeKill(VehicleController vehicle, VehicleController shooter)
    {
        var sentence = shooter.IsMine ? UiText.YouDestroyedPlayer : UiText.PlayerDestroyedPlayer;
        // As the object of the sentence, "you" has another form in Russian.
        return sentence.Format(GetColoredName(shooter), GetColoredName(vehicle, UiText.YouAsVictim) + GetModelName(vehicle));
    }

    /// <summary>Returns the model of a vehicle with spaces before it, except for the player's own vehicle.</summary>
    private static string GetModelName(VehicleController vehicle) => vehicle.IsMine ? "" : $"  {Tanks.GetName(vehicle.TankId)}";

    /// <summary>Shows a quick chat message from another player, unless they are an enemy or have sent too many.</summary>
    public void ReceiveChatMessage(int playerId, int messageIndex)
    {
        if (Security.IsMuted(playerId)) return;
        Security.CountMessage(playerId);
        if (!Node.IsLive) return;
        var sender = _battle?.Vehicles.FindByPlayerId(playerId);
        if (sender is { IsEnemy: false }) AddChatMessage(playerId, messageIndex);
    }

    /// <summary>Shows a quick chat message from any player, also from the one on this computer.</summary>
    public void AddChatMessage(int playerId, int messageIndex)
    {
        var text = PanelGameChat.GetText(messageIndex);
        if (!Node.IsLive || text == "") return;
        Minimap.BlinkIcon(playerId);
        var sender = _battle?.Vehicles.FindByPlayerId(playerId);
        if (sender is { NickName: not "" }) text = $"{GetColoredName(sender)}: {text}";
        AddText(text, White, hasSound: true);
    }

    /// <param name="color">The colour as eight hexadecimal digits.</param>
    public void AddText(string message, string color, bool hasSound)
    {
        if (Node.IsLive) Board.Add(MarkupUtils.AddRichColorToText(message, color), hasSound);
    }

    /// <param name="localPlayerName">The name of the player on this computer, by default "You".</param>
    internal static string GetColoredName(VehicleController vehicle, Phrase? localPlayerName = null)
    {
        var name = vehicle.IsMine ? (localPlayerName ?? UiText.You).ToString() : PlayerName.EscapeMarkup(vehicle.NickName);
        var color = ColorUtils.ColorToMarkup(GameConfig.GetColor(vehicle));
        return MarkupUtils.AddRichColorToText(MarkupUtils.AddRichCodeToText(name, "b"), color);
    }
}
