namespace Fenwaith.Game;

/// <summary>Shows a random tip to players who have been waiting for a while.</summary>
public sealed class TipsAndTricsController : Component
{
    public float VisibilityDelay { get; init; } = 3;
    public required IReadOnlyList<Node> TipsAndTrics { get; init; }

    private int _tipIndex;

    public override void OnStarted() => RunAfter(VisibilityDelay, () =>
    {
        _tipIndex = Dice.NextInteger(0, TipsAndTrics.Count);
        Fade.Show(TipsAndTrics[_tipIndex]);
    });

    public void HideTipsAndTrics()
    {
        var tip = TipsAndTrics[_tipIndex];
        foreach (var indicator in tip.Get<TipsAndTricsVisibilityCtrl>()?.Indicators ?? []) indicator.IsOn = false;
        Fade.Hide(tip);
    }
}

/// <summary>Lists additional elements that are shown together with a tip, such as pointers.</summary>
public sealed class TipsAndTricsVisibilityCtrl : Component
{
    public IReadOnlyList<Node> Indicators { get; init; } = [];
}
