namespace Fenwaith.Game;

// Gives access to the garages by name and by vehicle. CameraMovementPaths knows which garage is open.
public sealed partial class GarageManager
{
    public required IReadOnlyList<Garage> garages { get; init; }

    /// <summary>The garage that's currently shown, or was shown last.</summary>
    public Garage selectedGarage => garages.First(static garage => garage.VehicleRow == CameraMovementPaths.Instance!.CurrentGarage);

    /// <summary>Opens a garage. Does nothing if the garage has no vehicles.</summary>
    public void SetGarage(GarageEnum garage) => CameraMovementPaths.Instance?.Activate(garage);

    public void SetGarage(GarageEnum garage, int tankId)
    {
        if (CameraMovementPaths.Instance?.Activate(garage) == true) selectedGarage.Setup(tankId);
    }

    public void SetGarageByTankId(int tankId) => CameraMovementPaths.Instance?.GoToActual(tankId);
    public void SetGarageBySelectedTank() => SetGarageByTankId(Profile.SelectedTankId);

    /// <summary>Opens the page of the garage that contains the selected vehicle.</summary>
    public void SetGarageById() => PanelSelectorInfouUI.Instance?.ShowInGarage(Profile.SelectedTankId);
    public void SetupGarage() => PanelSelectorInfouUI.Instance?.Open();

    public void NextTank() => PanelSelectorInfouUI.Instance?.SwitchVehicle(1);
    public void PreviousTank() => PanelSelectorInfouUI.Instance?.SwitchVehicle(-1);

    public int GetSelectedTankId() => selectedGarage.GetTankId();
    public int GetSelectedTankIndex() => selectedGarage.GetSelectedTankIndex();
    public int GetPreviousTankId() => selectedGarage.GetPreviousTankId();
    public bool IsFirstTankInSelectedGarage() => GetSelectedTankIndex() == 0;
    public bool IsLastTankInSelectedGarage() => GetSelectedTankIndex() == selectedGarage.tankInGarage.Count - 1;
}
