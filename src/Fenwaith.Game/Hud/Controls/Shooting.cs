/*
 * Starts the guns in the frame that takes a tap and stops them in the next frame without one, once
 * Setup has supplied a vehicle.
 */
namespace Fenwaith.Game;

/// <summary>Fires one shot when the player taps the screen outside the buttons, and marks that place briefly.</summary>
public sealed partial class Shooting : Component
{
    private VehicleController? _vehicle;
    private bool _isFiring;

    public required PlayerCommands Commands { get; init; }
    public required CameraTouchPad TapArea { get; init; }
    public required BriefFlash TapMark { get; init; }
    public Node shootbtn => TapMark.Node;

    public void Setup(VehicleController vehicle) => _vehicle = vehicle;

    public override void OnFrame()
    {
        // TakeTap stands first, so it runs even while the commands are disabled.
        var isTapped = TapArea.TakeTap() && Commands.AreEnabled;
        if (isTapped) ShowTap(TapArea.TapPosition);
        // Goes on only when the firing state has to change.
        if (isTapped == _isFiring || _vehicle.OrNull() is not { } vehicle) return;
        _isFiring = isTapped;
        if (isTapped) vehicle.Weapons.FireGuns();
        else if (Commands.AreEnabled) vehicle.Weapons.StopFire();
    }

    private void ShowTap(Vector2 pixel)
    {
        TapMark.Node.Position = new(pixel, 0);
        TapMark.Play();
    }
}
