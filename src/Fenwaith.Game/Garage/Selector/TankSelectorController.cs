namespace Fenwaith.Game;

/// <summary>The page on which the player opens one of the four garages to select another vehicle.</summary>
public sealed partial class TankSelectorController : HangarPage
{
    public static TankSelectorController? Instance => Registry<TankSelectorController>.NewestComponent;

    public required CameraMovementPaths Garages { get; init; }
    public required UserSettings Profile { get; init; }
    public GarageNavigation Navigation { get; init; } = new();

    /// <summary>One marker for each garage. Only the marker of the garage with the selected vehicle is shown.</summary>
    public required IReadOnlyDictionary<GarageEnum, Node> GarageMarkers { get; init; }

    /// <summary>Whether the page opens because the player returns from a garage. They have already heard the announcement then.</summary>
    private bool _isReturning;

    /// <summary>Opens the page again after the player has viewed a garage, without another announcement.</summary>
    public void Reopen()
    {
        _isReturning = true;
        Open();
    }

    protected override void OnOpened()
    {
        if (!_isReturning)
        {
            AudioController.Instance?.Play(Announcement.SelectVehicle);
            Garages.ShowVehicle(Profile.SelectedTankId);
        }
        _isReturning = false;
        Begin(PrepareVehicles());
    }

    /// <summary>
    /// Prepares the vehicles of all garages, so that they are ready when the player opens a garage. They are prepared one after another, to
    /// keep the page responsive.
    /// </summary>
    private static IEnumerator<Wait> PrepareVehicles()
    {
        foreach (var vehicle in Tanks.All)
            while (!Library.IsPrepared(vehicle.TemplateIconPath)) yield return Wait.ForFrames(1); // the first call starts to prepare it
    }

    protected override void ShowValues()
    {
        var selectedGarage = Garages.FindVehicle(Profile.SelectedTankId)?.Garage.GarageType;
        foreach (var (garage, marker) in GarageMarkers) marker.IsOn = garage == selectedGarage;
    }

    /// <summary>Opens a garage. Does nothing if the game has no such garage.</summary>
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

/// <summary>Calls an action as soon as a garage's button is pressed, before the button is released.</summary>
public sealed class EventController : Component
{
    public required Button Area { get; init; }
    public required Action PointerDown { get; set; }

    public override void OnCreated() => Area.Pressed += () => PointerDown();
}
