using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>One dot of a picture: four channels of 8 bits, the colour as it is however clear the dot.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    /// <summary>As eyes see it, nearly; red and blue count alike.</summary>
    internal byte Brightness => (byte)((R + 2 * G + B) / 4);

    public Color ToColor() => new(R / 255f, G / 255f, B / 255f, A / 255f);
}
