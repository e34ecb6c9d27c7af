namespace Fenwaith.Content;

/// <summary>Keeps a button faint that does nothing yet because its page has only just come.</summary>
public sealed class SeenLook : Component
{
    /// <summary>Still clear enough to be under the pointer. What comes there later is kept from a hand that rests on it.</summary>
    private const float Faint = 0.55f;

    private const float Seconds = 0.12f;

    public required Fade Fade { get; init; }

    public override void Frame() => Fade.Strength = HangarPage.IsSeen ? Fade.Strength + Clock.Delta / Seconds : Faint;
}
