namespace Fenwaith.Game;

// Older names for members.
public sealed partial class CtbBase
{
    public float BaseCapturedValue => RemainingFraction;
}
