namespace Fenwaith.Game;

/// <summary>Switches the sniper view and zooms the camera with keys or the mouse wheel.</summary>
internal sealed class ViewKeys(ControllerButtons controllerButtons)
{
    private bool _wasSniperKeyDown;
    private float _wheelSteps;

    public void Update(GameManager battle, VehicleController ownVehicle)
    {
        if (ExternalServices.MotionController is { IsConnected: true }) ReadMotionController(battle);
        else if (WasShiftReleased && battle.PlayerControls.AreEnabled && ownVehicle is { IsMine: true, IsDestroyed: false })
            battle.View.ToggleSniper();
        if (!battle.View.IsSniperActive) ReadZoomKeys(battle.View.Camera);
    }

    private static bool WasShiftReleased => Controls.WentUp(Key.LeftShift) || Controls.WentUp(Key.RightShift);

    private void ReadMotionController(GameManager battle)
    {
        var isSniperKeyDown = controllerButtons.IsDown(ControllerAction.Scope);
        if (isSniperKeyDown && !_wasSniperKeyDown) battle.View.ToggleSniper();
        _wasSniperKeyDown = isSniperKeyDown;
    }

    /// <summary>Zooms after each full step of the wheel. Small steps, as touchpads send them, are added up.</summary>
    private void ReadZoomKeys(PlayerCamera? camera)
    {
        if (_wheelSteps * Controls.WheelNotches < 0) _wheelSteps = 0;
        _wheelSteps += Controls.WheelNotches;
        if (_wheelSteps >= 1 || Controls.WentUp(Key.PadPlus)) camera?.Zoom.MoveCloser();
        else if (_wheelSteps <= -1 || Controls.WentUp(Key.PadMinus)) camera?.Zoom.MoveAway();
        _wheelSteps %= 1;
    }
}
