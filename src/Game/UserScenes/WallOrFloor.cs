using Engine.Drawing;
using Game.Characters;
using Game.WorldModel.Formats;

namespace Game.UserScenes;

/// <summary>The wall or the floor of an own scene, with the look that the player has chosen and the one that is being previewed.</summary>
internal sealed class WallOrFloor(BGPicker.SectionData data, SampleList samples)
{
    private Look chosen = new("");
    private Look? previewed;

    public BGPicker.SectionData Data { get; } = data;

    public SampleList Samples { get; } = samples;

    /// <summary>The skin that is visible. It stays the previous one while the pack of the current look is missing.</summary>
    public Skin? VisibleSkin { get; private set; }

    /// <summary>The previewed look, or else the chosen one. A preview without a colour is shown in the chosen colour.</summary>
    private Look Current => previewed switch
    {
        null => chosen,
        { Color: null } => chosen with { Skin = previewed.Skin },
        _ => previewed,
    };

    public void Choose(Skin skin, string hex) =>
        chosen = skin.CanRecolor ? new Look(skin.Name, Color.Parse(hex), hex.ToLowerInvariant()) : new Look(skin.Name);

    /// <summary>Previews a skin. If it can be painted, it gets the colour previewed last, or else the chosen one.</summary>
    public void Preview(Skin skin) => previewed = (previewed ?? new Look("")) with { Skin = skin.Name };

    public void Preview(Skin skin, Color color, float sliderValue, string hex) =>
        previewed = new Look(skin.Name, color, hex.ToLowerInvariant(), sliderValue);

    public void ChoosePreviewed() => chosen = Current;

    public void DiscardPreview() => previewed = null;

    /// <summary>Returns the skin of the current look, null while its pack is missing.</summary>
    public Skin? FindSkin() => Data.skins.FetchSkin(Current.Skin);

    /// <summary>Shows a skin in the scene, in the colour of the current look, and marks its sample.</summary>
    public void Show(Skin skin)
    {
        VisibleSkin = skin;
        Data.reskinner.Skin(skin);
        var color = skin.CanRecolor ? Current.Color ?? Color.White : Color.White;
        Data.recolorer.Recolor(color);
        Data.dividerRecolorer?.Recolor(skin.CanRecolor ? color : skin.ThemeColor);
        Data.colorSection.ToggleColorSelect(!skin.CanRecolor); // a pattern can't be darker or brighter
        if (!skin.CanRecolor) Data.colorSection.Deselect();
        UpdateSamples();
    }

    /// <summary>
    /// Shows the palette, set to the colour of the current look. If that look can't be painted, resets the chosen colour to white.
    /// </summary>
    public void ShowPalette()
    {
        Data.colorSection.Object.Active = true;
        if (VisibleSkin is { CanRecolor: true })
        {
            Data.colorSection.Restore(Current.Hex ?? BGPicker.defaultFirstColor, Current.SliderValue ?? 0);
            return;
        }
        Data.colorSection.Deselect();
        // The next paintable look is then white too, unless a colour is being previewed.
        chosen = chosen with { Color = Color.White };
        UpdateSamples();
    }

    /// <summary>Adds the chosen look to a save record, with the position and scale of the wall or floor.</summary>
    public void Save(DiyBgSaveData saveData)
    {
        var name = Data.sectionName;
        if (chosen.Skin != "") saveData.bgReskinnerMap![name] = chosen.Skin;
        if (chosen.Color is { } color) saveData.bgColorMap![name] = color;
        if (chosen.Hex is { } hex) saveData.bgColorInHexMap![name] = hex;
        if (chosen.SliderValue is { } sliderValue) saveData.bgSliderValueMap![name] = sliderValue;
        saveData.diyBgPositionMap![name] = Data.bgObject.Position;
        saveData.diyBgScaleMap![name] = Data.bgObject.LocalScale;
    }

    /// <summary>
    /// Restores look, position and scale from a save record. Returns false if the record has no look for this wall or floor.
    /// </summary>
    public bool Restore(DiyBgSaveData saveData)
    {
        var name = Data.sectionName;
        if (saveData.bgReskinnerMap?.GetValueOrDefault(name) is not { } skin) return false;
        if (saveData.diyBgPositionMap?.TryGetValue(name, out var position) == true) Data.bgObject.Position = position;
        if (saveData.diyBgScaleMap?.TryGetValue(name, out var scale) == true) Data.bgObject.LocalScale = scale;
        chosen = new Look(
            skin, saveData.bgColorMap?.TryGetValue(name, out var color) == true ? color : null,
            saveData.bgColorInHexMap?.GetValueOrDefault(name),
            saveData.bgSliderValueMap?.TryGetValue(name, out var sliderValue) == true ? sliderValue : null);
        previewed = null;
        return true;
    }

    private void UpdateSamples() => Samples.Update(VisibleSkin, Current.Color ?? Color.White);

    /// <summary>A look with its colour.</summary>
    /// <param name="Skin">The skin's name; empty if none has been chosen.</param>
    /// <param name="Hex">The colour's code in the palette, whatever brightness was set.</param>
    /// <param name="SliderValue">The brightness set by the player.</param>
    private sealed record Look(string Skin, Color? Color = null, string? Hex = null, float? SliderValue = null);
}
