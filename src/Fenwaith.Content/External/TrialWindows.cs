namespace Fenwaith.Content;

/// <summary>The windows of the trial store and the trial adverts. The player pays nothing.</summary>
internal static class TrialWindows
{
    private const float VideoSeconds = 5;

    /// <param name="onAnswered">Called with true if the player accepts.</param>
    public static void ConfirmPurchase(string price, Action<bool> onAnswered)
    {
        var answer = new TrialAnswer { OnAnswered = onAnswered };
        ShowWindow("TrialStore", answer, Dialogs.BuildFrame(IconSet.Shop, Theme.PrimaryColor, UiText.TrialPurchase,
            Dialogs.BuildMessageText(UiText.TrialPurchaseHint.Format(price)),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildSecondaryButton(UiText.NotNow, () => answer.Close(isAccepted: false), height: Buttons.AnswerButtonHeight)
                    .WithShortcut(Key.Escape),
                Buttons.BuildPrimaryButton(UiText.GetForFree, () => answer.Close(isAccepted: true),
                    height: Buttons.AnswerButtonHeight))));
    }

    /// <param name="onEnded">Called with true if the player has watched the video to the end.</param>
    public static void PlayVideo(Action<bool> onEnded)
    {
        var progressBar = new RoundedPanel();
        var answer = new TrialAnswer { OnAnswered = onEnded, AutoAcceptSeconds = VideoSeconds, ProgressBar = progressBar };
        ShowWindow("TrialVideo", answer, Dialogs.BuildFrame(IconSet.Film, Theme.PrimaryColor, UiText.TrialVideo,
            Dialogs.BuildMessageText(UiText.TrialVideoHint),
            Layout.Space(4),
            ProgressBars.BuildProgressBar(progressBar, Theme.PrimaryColor, height: 12),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildSecondaryButton(UiText.SkipVideo, () => answer.Close(isAccepted: false), height: Buttons.AnswerButtonHeight)
                    .WithShortcut(Key.Escape))));
    }

    /// <summary>Shows a window in front of the game's own windows, like a window of another program.</summary>
    private static void ShowWindow(string name, TrialAnswer answer, Node frame)
    {
        var window = Dialogs.BuildModalWindow(name, answer, frame);
        window.Get<ScreenLayer>()!.DrawingOrder = Dialogs.LayerOrder + 10;
        Scenes.Root.Add(window);
    }
}

/// <summary>The answer to a trial window. If the scene ends before the player answers, it is no.</summary>
internal sealed class TrialAnswer : Component
{
    /// <summary>Called exactly once, with true if the player accepts.</summary>
    public required Action<bool> OnAnswered { get; init; }

    /// <summary>Seconds after which the window accepts by itself. Null if it waits for the player.</summary>
    public float? AutoAcceptSeconds { get; init; }

    public RoundedPanel? ProgressBar { get; init; }

    private float _elapsedSeconds;
    private bool _hasAnswered;

    public override void OnFrame()
    {
        if (AutoAcceptSeconds is not { } totalSeconds) return;
        _elapsedSeconds += Clock.Delta;
        ProgressBar?.FillFraction = _elapsedSeconds / totalSeconds;
        if (_elapsedSeconds >= totalSeconds) Close(isAccepted: true);
    }

    public void Close(bool isAccepted)
    {
        if (_hasAnswered) return;
        _hasAnswered = true;
        ExternalServices.CallNextFrame(() => OnAnswered(isAccepted));
        if (!Node.IsGone) Node.Destroy();
    }

    public override void OnDestroyed() => Close(isAccepted: false);
}
