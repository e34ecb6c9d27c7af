namespace Fenwaith.Game;

/// <summary>Base class for a window that shows one message at a time, with up to two buttons and two text fields.</summary>
/// <remarks><see cref="GameWindow"/> opens the window, in which the caller then shows a message.</remarks>
public abstract class MessageWindow : Component, IHangarOverlay
{
    private const double ShortMessageSeconds = 3;

    private ShownMessage? _latestMessage; // stays when the window closes

    public required Label TitleLabel { get; init; }
    public required Label TextLabel { get; init; }
    public required Button YesButton { get; init; }
    public required Label YesLabel { get; init; }
    public required Button NoButton { get; init; }
    public required Label NoLabel { get; init; }
    public required Node WaitingDots { get; init; }

    /// <summary>Closes the window without an answer. Shown if both of the other buttons perform an action.</summary>
    public required Node CloseButton { get; init; }
    public required MessageField FirstField { get; init; }
    public required MessageField SecondField { get; init; }
    public required Action<MessageTopic> ShowTopic { get; init; } // shows the icon that belongs to the topic

    public bool IsOpen => Node.IsLive && Fade.IsShown(Node);
    public int SortOrder => 100; // above all pages

    internal void Show(SystemMessage message, Action? onYes = null, Action? onNo = null, params ReadOnlySpan<object?> values)
    {
        _latestMessage = new(message, onYes, onNo);
        TitleLabel.Text = message.Title;
        TextLabel.Text = values.IsEmpty ? message.Text : message.Text.Format(values);
        YesLabel.Text = message.YesLabel ?? "";
        YesButton.Node.IsOn = message.YesLabel != null;
        NoLabel.Text = message.NoLabel ?? "";
        NoButton.Node.IsOn = message.NoLabel != null;
        WaitingDots.IsOn = message.Topic == MessageTopic.Waiting;
        ShowTopic(message.Topic);
        CloseButton.IsOn = message.RunsActionOnNo;
        FirstField.Show(message.FirstField);
        SecondField.Show(message.SecondField);
        if (message.FirstField != null) FirstField.Input.Entry.Focus();
        if (message.ClosesAutomatically) RunIfStillShown(ShortMessageSeconds, message, Hide);
    }

    /// <summary>Asks the player to correct the text in the first field, and shows what is wrong with it.</summary>
    /// <param name="showAgain">Shows the same message again.</param>
    internal void AskAgain(SystemMessage message, Action showAgain, Phrase reason)
    {
        // Keep only text that was entered for this message. The field of another message may contain a password.
        var enteredText = IsLatest(message) ? FirstField.Text : "";
        showAgain();
        FirstField.Text = enteredText;
        FirstField.ShowError(reason);
    }

    public void OnClickYes() => Answer(_latestMessage?.OnYes);
    public void OnClickNo() => Answer(_latestMessage?.OnNo);

    private void Answer(Action? answerAction)
    {
        var answeredMessage = _latestMessage;
        answeredMessage?.IsAnswered = true;
        answerAction?.Invoke();
        var isAnotherMessageShown = _latestMessage != answeredMessage; // the action may have shown one
        if (!isAnotherMessageShown) Hide();
    }

    /// <summary>Counts as a click on No. But if that performs an action, the window only closes.</summary>
    public void Close()
    {
        var countsAsNo = _latestMessage is { IsAnswered: false, Message.RunsActionOnNo: false };
        if (countsAsNo) OnClickNo();
        else Hide();
    }

    /// <summary>Closes the window without performing the action of a button.</summary>
    public void Hide() => Fade.Hide(Node);

    internal void HideIfLatest(SystemMessage message)
    {
        if (IsLatest(message)) Hide();
    }

    /// <summary>Whether this is the latest message, even if the window has been closed since.</summary>
    internal bool IsLatest(SystemMessage message) => _latestMessage?.Message == message;

    internal void RunIfStillShown(double seconds, SystemMessage message, Action action) => RunAfter(seconds, () =>
    {
        if (IsOpen && IsLatest(message)) action();
    });

    private sealed class ShownMessage(SystemMessage message, Action? onYes, Action? onNo)
    {
        public SystemMessage Message => message;
        public Action? OnYes => onYes;
        public Action? OnNo => onNo;
        public bool IsAnswered { get; set; }
    }
}
