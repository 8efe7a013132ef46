/*
 * Writes a clothes file into a temporary folder, loads and saves it through
 * CustomizationSerializer, and checks that one list is left.
 */
using Engine.Tests.Storage;
using Game.Characters.Wardrobe;

namespace Game.Tests.Characters;

public sealed class WardrobeFileTests : IDisposable
{
    private const string Ann = """{"id":"Ann","t":"Cape","p":"","s":"","h":"","e":"","sc":"#FFCC99","scv":0.5,"hc":"","hcv":0}""";

    private readonly TemporaryData data = new();

    private string WardrobeFile => Path.Combine(data.Folder, CustomizationSerializer.STORAGE_FILE_NAME);

    public void Dispose() => data.Dispose();

    /// <summary>Some older versions of the game wrote the list twice.</summary>
    [Theory]
    [InlineData($$"""{"list":[{{Ann}}]}""")]
    [InlineData($$"""{"List":[{{Ann}}],"list":[{{Ann}}]}""")]
    public void Saving_clothes_removes_the_duplicate_list_of_older_versions(string before)
    {
        File.WriteAllText(WardrobeFile, before);

        // Nothing is edited in between, so loading and saving alone has to merge the two lists.
        CustomizationSerializer.SaveData.Deserialize().Serialize();

        // The exact text is compared, including the order of fields, the number format and the
        // final line break.
        Assert.Equal($$"""{"list":[{{Ann}}]}""" + "\n", File.ReadAllText(WardrobeFile));
    }
}
