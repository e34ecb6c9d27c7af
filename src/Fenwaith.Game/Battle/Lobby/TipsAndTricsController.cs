namespace Fenwaith.Game;

/// <summary>Shows a random tip to players who have been waiting for a while.</summary>
public sealed class TipsAndTricsController : Component
{
    /// <summary>Seconds until the tip appears.</summary>
    public float VisibilityDelay { get; init; } = 3;
    public required IReadOnlyList<Node> TipsAndTrics { get; init; }

    private int Iterator;

    public override void OnStarted() => RunAfter(VisibilityDelay, () =>
    {
        Iterator = Dice.NextInteger(0, TipsAndTrics.Count);
        Fade.Show(TipsAndTrics[Iterator]);
    });

    public void HideTipsAndTrics()
    {
        var tip = TipsAndTrics[Iterator];
        foreach (var indicator in tip.Get<TipsAndTricsVisibilityCtrl>()?.Indicators ?? []) indicator.IsOn = false;
        Fade.Hide(tip);
    }
}
