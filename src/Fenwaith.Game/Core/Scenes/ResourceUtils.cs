namespace Fenwaith.Game;

public static class ResourceUtils
{
    public static Material? LoadMaterial(string materialName)
    {
        var material = Library.Find<Material>(materialName);
        if (material == null) Log.Warn($"There is no material \"{materialName}\".");
        return material;
    }
}
