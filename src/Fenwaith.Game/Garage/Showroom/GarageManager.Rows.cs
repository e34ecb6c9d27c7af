namespace Fenwaith.Game;

// The garages by name and by vehicle. What is open is up to the row that stands before the camera.
public sealed partial class GarageManager
{
    public required IReadOnlyList<Garage> garages { get; init; }

    /// <summary>The one that is shown, or was last.</summary>
    public Garage selectedGarage => garages.First(static garage => garage.Row == CameraMovementPaths.Instance!.Open);

    /// <summary>Nothing happens for a garage without vehicles.</summary>
    public void SetGarage(GarageEnum garage) => CameraMovementPaths.Instance?.Activate(garage);

    public void SetGarage(GarageEnum garage, int tankId)
    {
        if (CameraMovementPaths.Instance?.Activate(garage) == true) selectedGarage.Setup(tankId);
    }

    public void SetGarageByTankId(int tankId) => CameraMovementPaths.Instance?.GoToActual(tankId);
    public void SetGarageBySelectedTank() => SetGarageByTankId(UserSettings.Instance.SelectedTankId);

    /// <summary>The same, with its page.</summary>
    public void SetGarageById() => PanelSelectorInfouUI.Instance?.ShowAt(UserSettings.Instance.SelectedTankId);
    public void SetupGarage() => PanelSelectorInfouUI.Instance?.ShowPanel();

    public void NextTank() => PanelSelectorInfouUI.Instance?.Turn(1);
    public void PreviousTank() => PanelSelectorInfouUI.Instance?.Turn(-1);

    public int GetSelectedTankId() => selectedGarage.GetTankId();
    public int GetSelectedTankIndex() => selectedGarage.GetSelectedTankIndex();
    public int GetPreviousTankId() => selectedGarage.GetPreviousTankId();
    public bool IsFirstTankInSelectedGarage() => GetSelectedTankIndex() == 0;
    public bool IsLastTankInSelectedGarage() => GetSelectedTankIndex() == selectedGarage.tankInGarage.Count - 1;
}
