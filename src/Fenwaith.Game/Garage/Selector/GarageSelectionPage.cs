namespace Fenwaith.Game;

/// <summary>The page on which the player opens one of the four garages to select another vehicle.</summary>
public class GarageSelectionPage : HangarPage
{
    public required HangarGarages Garages { get; init; }
    public required UserSettings Profile { get; init; }
    public GarageNavigation Navigation { get; init; } = new();

    /// <summary>One marker for each garage. Only the marker of the garage with the selected vehicle is shown.</summary>
    public required IReadOnlyDictionary<GarageEnum, Node> GarageMarkers { get; init; }

    /// <summary>Whether the player is returning from a garage. The page then opens without an announcement, and keeps that garage.</summary>
    protected bool IsReturning { get; set; }

    public void Reopen()
    {
        IsReturning = true;
        Open();
    }

    protected override void OnOpened()
    {
        if (!IsReturning)
        {
            AudioController.Instance?.Play(Announcement.SelectVehicle);
            Garages.ShowVehicle(Profile.SelectedTankId);
        }
        IsReturning = false;
        Begin(PrepareVehicles());
    }

    /// <summary>Prepares the vehicles of all garages one after another, so that the page stays responsive.</summary>
    private static IEnumerator<Wait> PrepareVehicles()
    {
        // The first call for each icon starts to prepare it.
        foreach (var vehicle in Tanks.All)
            while (!Library.IsPrepared(vehicle.TemplateIconPath)) yield return Wait.ForFrames(1);
    }

    protected override void ShowValues()
    {
        var selectedGarage = Garages.FindVehicle(Profile.SelectedTankId)?.Garage.GarageType;
        foreach (var (garage, marker) in GarageMarkers) marker.IsOn = garage == selectedGarage;
    }

    public void OpenGarage(GarageEnum type)
    {
        if (Garages.FindGarage(type) is not { } garage) return;
        Garages.Show(garage);
        Navigation.OpenGarage(); // the page describes the garage that the camera shows
    }

    /// <summary>Starts to prepare a garage's front vehicle as soon as the garage's button is pressed, before the click ends.</summary>
    public void PrepareGarage(GarageEnum type)
    {
        if (Garages.FindGarage(type) is { } garage) Library.Prepare(Tanks.GetIconPath(garage.CurrentVehicleId));
    }
}
