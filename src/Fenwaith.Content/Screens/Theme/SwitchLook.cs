namespace Fenwaith.Content;

/// <summary>A toggle switch with a sliding knob.</summary>
public sealed class SwitchLook : Component
{
    private const float Way = 15, SlideSeconds = 0.12f;

    public required Plate Ground { get; init; }
    public required Plate Knob { get; init; }

    /// <summary>Called when the player presses the switch.</summary>
    public required Action<bool> Changed { get; init; }

    private float _shown = -1;

    public bool IsOn { get; set; }

    public void Toggle()
    {
        IsOn = !IsOn;
        Changed(IsOn);
    }

    public override void Frame()
    {
        var wanted = IsOn ? 1f : 0;
        if (_shown == wanted) return;
        var step = Clock.Delta / SlideSeconds;
        _shown = _shown < 0 ? wanted : _shown + Math.Clamp(wanted - _shown, -step, step);
        Ground.Color = Theme.Well.Mix(Theme.Good.Shade(0.82f), _shown);
        Knob.Color = Theme.Faint.Mix(Theme.Text, _shown);
        Knob.Node.LocalPosition = new((2 * _shown - 1) * Way, 0, 0);
    }
}
