using System.Numerics;
using Engine.Objects;
using Game.App.Storing;

namespace Game.WorldModel.Made;

/// <summary>Keeps how the parts of a character made from pictures lie together.</summary>
public sealed class DIYImageDataSerializer : Component
{
    private CharacterSaveData data = new();
    private string storageFileName = "";

    /// <summary>Begins the record of a character.</summary>
    public void Initialize(string characterID)
    {
        data = new CharacterSaveData { character_ID = characterID };
        storageFileName = FileNameOf(characterID);
    }

    public void SetImageData(List<ImageData> imageDataList, List<string> addedAnimations) => (data.imageData, data.AddedAnimationsData) = (imageDataList, addedAnimations);

    public void Serialize() => data.Serialize(storageFileName);

    /// <summary>The saved record of a character; an empty one if there is none.</summary>
    public CharacterSaveData DeserializeData(string characterID) => CharacterSaveData.Deserialize(FileNameOf(characterID));

    private static string FileNameOf(string characterID) => $"{characterID}.JSON";

    /// <summary>A character's parts and the animations that were added to it.</summary>
    public sealed class CharacterSaveData
    {
        public string? character_ID;
        public List<ImageData>? imageData;
        public List<string>? AddedAnimationsData;

        public void Serialize(string fileName) => SerDes.Serialize(fileName, this, SerDes.EncodingType.JSON);

        public static CharacterSaveData Deserialize(string fileName) => SerDes.FindRecord<CharacterSaveData>(fileName) ?? new CharacterSaveData();
    }

    /// <summary>One part of a body: its name, size, turn and place.</summary>
    public struct ImageData
    {
        public string? bp;
        public Vector3 s;
        public Quaternion r;
        public Vector3 p;
    }
}
