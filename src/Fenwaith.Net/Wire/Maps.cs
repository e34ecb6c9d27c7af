namespace Fenwaith.Net;

/// <summary>The translations of a text into all languages of the game.</summary>
public sealed record LocalizedText(string English, string Russian);

/// <summary>A map on which battles are fought.</summary>
/// <param name="Scene">The name of the map's terrain in the game's content.</param>
/// <param name="HasFlags">Whether the teams capture flags. Otherwise they capture bases.</param>
public sealed record BattleMap(string Scene, LocalizedText Name, bool HasFlags, bool HasWars, LocalizedText Tip)
{
    public const string ImageFolder = "VISTAS/";

    /// <summary>Path of the image of the surrounding landscape, which is shown while the map loads.</summary>
    public string ImagePath => ImageFolder + Scene;
}

public static class Maps
{
    /// <summary>Rooms, wars and results identify a map by its index in this list, so add new maps at the end.</summary>
    public static readonly ImmutableArray<BattleMap> All =
    [
        new("Scene001_Desert",  new("Desert",       "Пустыня"),          HasFlags: true,  HasWars: true, new(
            "Rear armor is thin, and a hit on the glowing engine there can start a fire. Get behind your enemies, but don't let them get behind you.",
            "Сзади броня тонкая, а попадание в светящийся двигатель может вызвать пожар. Заходите врагу в тыл, но не подставляйте свой.")),
        new("Scene002_Aztecs",  new("Jungle ruins", "Руины в джунглях"), HasFlags: true,  HasWars: true, new(
            "Small trees, thin pillars and fences fall when you drive into them. After that, neither you nor the enemy can hide behind them.",
            "Небольшие деревья, тонкие колонны и заборы падают, если в них въехать. После этого за ними уже никому не укрыться.")),
        new("Scene003_Arctic",  new("Arctic",       "Арктика"),          HasFlags: true,  HasWars: true, new(
            "Enemies may come along the cliff, through the station or over the frozen river. Look behind you now and then.",
            "Враг может пройти вдоль утёса, через станцию или по замёрзшей реке. Иногда оглядывайтесь.")),
        new("Scene004_Volcano", new("Volcano",      "Вулкан"),           HasFlags: false, HasWars: true, new(
            "Lava burns anyone who drives into it. Before you fall back, check where the nearest crossing is.",
            "Лава сжигает любого, кто в неё въедет. Прежде чем отступать, посмотрите, где ближайшая переправа.")),
        new("Scene005_Mining",  new("Mine",         "Рудник"),           HasFlags: true,  HasWars: true, new(
            "From the rim, you can see far into the pit, but enemies down there can see you just as well. Fire, then pull back out of sight.",
            "С края хорошо видно карьер, но и вас оттуда видно не хуже. Выстрелите и сразу откатитесь назад.")),
    ];
}
