namespace Fenwaith.Tests;

public sealed class DeviceTests
{
    [Theory]
    [InlineData("de-AT", "German")]
    [InlineData("zh-TW", "ChineseTraditional")]
    [InlineData("zh-CN", "ChineseSimplified")]
    [InlineData("hr-HR", "SerboCroatian")]
    [InlineData("nb-NO", "Norwegian")]
    [InlineData("hi-IN", "Unknown")]
    [InlineData("", "Unknown")]
    public void Language_of_the_system_has_an_English_name(string cultureName, string languageName) =>
        Assert.Equal(languageName, LanguageNames.Find(new CultureInfo(cultureName)));
}
