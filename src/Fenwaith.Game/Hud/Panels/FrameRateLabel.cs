namespace Fenwaith.Game;

/// <summary>Shows the frame rate during a battle if the player has switched it on with a double click.</summary>
public sealed class FrameRateLabel : Component
{
    private const float DoubleClickSeconds = 0.6f;

    private double _firstClickTime = double.NegativeInfinity;
    private int? _shownRate;

    public required Label Label { get; init; }

    /// <summary>Called for each click on the score or the version.</summary>
    public void OnClick()
    {
        var isDoubleClick = Clock.Now <= _firstClickTime + DoubleClickSeconds;
        if (isDoubleClick) Node.IsOn = !Node.IsOn;
        else _firstClickTime = Clock.Now;
    }

    public override void OnFrame()
    {
        if (FpsMeter.Instance is not { } fpsMeter || fpsMeter.Fps == _shownRate) return;
        _shownRate = fpsMeter.Fps;
        Label.Text = StringCache.Instance.GetFPS(fpsMeter.Fps);
    }
}

/// <summary>Shows the round-trip time to the server.</summary>
public sealed class PingLabel : Component
{
    private const int GoodMilliseconds = 80, BadMilliseconds = 150;

    private int? _shownPing;

    public required Label Label { get; init; }
    public required Color GoodColor { get; init; }
    public required Color MediumColor { get; init; }
    public required Color BadColor { get; init; }

    public override void OnStarted() => Begin(Show());

    private IEnumerator<Wait> Show()
    {
        while (true)
        {
            var milliseconds = GameNetwork.Session.Client.PingMilliseconds;
            if (milliseconds != _shownPing)
            {
                _shownPing = milliseconds;
                Label.Text = milliseconds == 0 ? "" : UiText.Milliseconds.Format(milliseconds);
                Label.Color = milliseconds switch
                {
                    <= GoodMilliseconds => GoodColor,
                    < BadMilliseconds => MediumColor,
                    _ => BadColor,
                };
            }
            yield return Wait.ForSeconds(1);
        }
    }
}
