namespace Fenwaith.Content;

/// <summary>A toggle switch with a sliding knob.</summary>
public sealed class ToggleSwitch : Component
{
    private const float KnobOffset = 15, SlideSeconds = 0.12f;

    public required RoundedPanel Background { get; init; }
    public required RoundedPanel Knob { get; init; }

    public required Action<bool> Changed { get; init; }

    private float _knobPosition = -1;

    public bool IsOn { get; set; }

    public void Toggle()
    {
        IsOn = !IsOn;
        Changed(IsOn);
    }

    public override void OnFrame()
    {
        var targetPosition = IsOn ? 1f : 0;
        if (_knobPosition == targetPosition) return;
        var maxChange = Clock.Delta / SlideSeconds;
        _knobPosition = _knobPosition < 0
            ? targetPosition
            : _knobPosition + Math.Clamp(targetPosition - _knobPosition, -maxChange, maxChange);
        Background.Color = Theme.SunkenSurface.Mix(Theme.SuccessColor.Shade(0.82f), _knobPosition);
        Knob.Color = Theme.FaintText.Mix(Theme.TextColor, _knobPosition);
        Knob.Node.LocalPosition = new((2 * _knobPosition - 1) * KnobOffset, 0, 0);
    }
}
