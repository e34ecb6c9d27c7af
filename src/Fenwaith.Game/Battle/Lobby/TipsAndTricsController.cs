namespace Fenwaith.Game;

/// <summary>Shows one of the tips to whoever waits for a while. It stays until the battle is there.</summary>
public sealed class TipsAndTricsController : Component
{
    /// <summary>Seconds.</summary>
    public float VisibilityDelay { get; init; } = 3;
    public required IReadOnlyList<Node> TipsAndTrics { get; init; }

    private bool _isShown;

    public override void Started() => After(VisibilityDelay, ShowOne);

    public void ShowOne()
    {
        if (_isShown) return;
        _isShown = true;
        Fade.Show(TipsAndTrics[Dice.Whole(0, TipsAndTrics.Count)]);
    }
}
