namespace Fenwaith.Content;

/// <summary>A toggle switch with a sliding knob.</summary>
public sealed class SwitchLook : Component
{
    private const float KnobTravel = 15, SlideSeconds = 0.12f;

    public required RoundBox Background { get; init; }
    public required RoundBox Knob { get; init; }

    /// <summary>Called when the player presses the switch.</summary>
    public required Action<bool> Changed { get; init; }

    private float _knobPosition = -1;

    public bool IsOn { get; set; }

    public void Toggle()
    {
        IsOn = !IsOn;
        Changed(IsOn);
    }

    public override void Frame()
    {
        var wanted = IsOn ? 1f : 0;
        if (_knobPosition == wanted) return;
        var step = Clock.Delta / SlideSeconds;
        _knobPosition = _knobPosition < 0
            ? wanted
            : _knobPosition + Math.Clamp(wanted - _knobPosition, -step, step);
        Background.Color = Theme.Well.Mix(Theme.Good.Shade(0.82f), _knobPosition);
        Knob.Color = Theme.Faint.Mix(Theme.Text, _knobPosition);
        Knob.Node.LocalPosition = new((2 * _knobPosition - 1) * KnobTravel, 0, 0);
    }
}
