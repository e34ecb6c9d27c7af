namespace Fenwaith.Game;

/// <summary>The message board of a battle. It shows events and the team's chat. Messages disappear after a few seconds.</summary>
public sealed class ChatBoardManager : Panel, IRegistered, IBattleListener
{
    private const float MessageSeconds = 5, VerticalPadding = 12;
    private const string MessageColor = "ffffffff";

    /// <summary>The messages on the board, the newest first.</summary>
    private readonly List<Message> _messages = [];

    private sealed class Message(string text)
    {
        public string Text => text;
    }

    public static ChatBoardManager? Instance => Registry<ChatBoardManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    /// <summary>One label for each message, with the newest message first.</summary>
    public required IReadOnlyList<Label> chatMessages { get; init; }

    /// <summary>The dark background of the messages. Each message makes it <see cref="LineHeight"/> higher.</summary>
    public Widget? Background { get; init; }
    public float LineHeight { get; init; } = 27.5f;
    public Speaker? Sound { get; init; }

    public override void OnCreated()
    {
        ChatSecurity.Instance.Reset();
        ClearMessagesOnBoard();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.ChatBoard;

    void IBattleListener.OnVehicleJoined(VehicleController vehicle)
    {
        var text = UiText.PlayerJoinedBattle.Format(GetColoredName(vehicle), Tanks.GetName(vehicle.TankId));
        AddLocalInfoMessage(text, MessageColor, with_audio: false);
    }

    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        // Players know the model of their own vehicle, so the message leaves it out.
        var modelName = vehicle.isMine ? "" : $"  {Tanks.GetName(vehicle.TankId)}";
        var text = shooter == null
            ? (vehicle.isMine ? UiText.YouAreOut : UiText.PlayerIsOut).Format(GetColoredName(vehicle) + modelName)
            : (shooter.isMine ? UiText.YouDestroyedPlayer : UiText.PlayerDestroyedPlayer)
                .Format(GetColoredName(shooter), GetColoredName(vehicle, UiText.YouAsVictim) + modelName);
        AddLocalInfoMessage(text, MessageColor, with_audio: true);
    }

    public void AddRemoteChatMessage(int playerId, int messageIndex)
    {
        if (ChatSecurity.Instance.IsPlayerBanned(playerId)) return;
        ChatSecurity.Instance.RegisterNextChatCall(playerId);
        if (!Node.IsLive) return;
        var sender = GameManager.Instance?.Vehicles.FindByPlayerId(playerId);
        if (sender is { IsEnemy: false }) AddLocalChatMessage(playerId, messageIndex);
    }

    public void AddLocalChatMessage(int playerId, int messageIndex)
    {
        var text = PanelGameChat.ConvertChatMessageToString(messageIndex);
        if (!Node.IsLive || text == "") return;
        HudMiniMap.Instance?.BlinkingIconByPlayerId(playerId);
        var sender = GameManager.Instance?.Vehicles.FindByPlayerId(playerId);
        if (sender is { NickName: not "" }) text = $"{GetColoredName(sender)}: {text}";
        Add(text, MessageColor, with_audio: true);
    }

    /// <param name="color">The colour as eight hexadecimal digits.</param>
    public void AddLocalInfoMessage(string message, string color, bool with_audio)
    {
        if (Node.IsLive) Add(message, color, with_audio);
    }

    public void ClearMessagesOnBoard()
    {
        _messages.Clear();
        ShowMessages();
    }

    /// <summary>Takes the board's area, so that no other text is placed behind the messages.</summary>
    internal void TakeArea(ScreenAreas areas)
    {
        if (Background is not { IsLive: true, Node.Area: var area }) return;
        var (min, max) = (area.Corner(0), area.Corner(2));
        areas.Take(new((min + max) / 2, 0), max - min);
    }

    /// <summary>Returns a player's name in the colour of their team, or "You" for the player on this computer.</summary>
    internal static string GetColoredName(VehicleController vehicle, Phrase? localPlayerName = null)
    {
        var name = vehicle.isMine ? (localPlayerName ?? UiText.You).ToString() : PlayerName.EscapeMarkup(vehicle.NickName);
        var color = ColorUtils.ColorToMarkup(GameConfig.GetColor(vehicle));
        return MarkupUtils.AddRichColorToText(MarkupUtils.AddRichCodeToText(name, "b"), color);
    }

    private void Add(string text, string color, bool with_audio)
    {
        if (_messages.Count == chatMessages.Count) _messages.RemoveAt(_messages.Count - 1);
        var message = new Message(MarkupUtils.AddRichColorToText(text, color));
        _messages.Insert(0, message);
        RunAfter(MessageSeconds, () => Remove(message));
        if (with_audio && Sound is { IsPlaying: false }) Sound.Play();
        ShowMessages();
    }

    private void Remove(Message message)
    {
        if (_messages.Remove(message)) ShowMessages();
    }

    private void ShowMessages()
    {
        for (var i = 0; i < chatMessages.Count; i++) chatMessages[i].Text = i < _messages.Count ? _messages[i].Text : "";
        if (Background is not { Node: var node }) return;
        node.IsOn = _messages.Count > 0;
        node.Area.Size = node.Area.Size with { Y = _messages.Count * LineHeight + VerticalPadding };
    }
}
