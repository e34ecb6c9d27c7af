namespace Fenwaith.Content;

/// <summary>Builds the visible part of a vehicle for battles: intact, and as a burnt wreck.</summary>
internal static class BattleModels
{
    /// <summary>Builds the intact model, and gives its joints the names by which the game finds them in battles.</summary>
    public static Node Build(VehicleShape shape)
    {
        var model = shape.BuildModel(VehiclePaints.FriendColor);
        model.Find("Turret")!.Name = VehicleNodeNames.Turret;
        model.Find("Gun")!.Name = VehicleNodeNames.Mantlet;
        return model;
    }

    /// <summary>Builds the wreck. It is hidden until the vehicle is destroyed.</summary>
    public static Node BuildWreck(VehicleShape shape)
    {
        var wreck = Build(shape);
        List<Model> models = [];
        wreck.GetBelow(models);
        foreach (var model in models) model.OwnMaterial.SetNumber("_Burnt", 1);
        wreck.IsOn = false;
        return wreck;
    }
}
